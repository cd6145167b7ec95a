namespace Common;

/// <remarks>The meaning of the "styled" times is unknown.</remarks>
public class RobotCreateInfo
{
    public float MinTime, MaxTime, StyledMinTime = 1, StyledMaxTime = 5;
    public int PreferCount, MaxRobotCount;
    public float MinFillTime = 60, MaxFillTime = 80;
}

public class SingleRobotRemoveInfo;

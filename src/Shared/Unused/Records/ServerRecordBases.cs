namespace Common;

/// <summary>Base class for requests to the robot service.</summary>
[WrittenAsBase]
public class RobotRequestData : RequestData;

/// <summary>Base class for requests from game masters.</summary>
public class GMRequestData : RequestData
{
    public string GmName;
    public string Sign;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref GmName);
        w.String(ref Sign);
    }
}

/// <summary>Base class for requests to the scheduler.</summary>
public class ScheduleRequestData : RequestData;

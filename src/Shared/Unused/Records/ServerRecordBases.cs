namespace Common;

/// <summary>Base of the requests to the robot service. Travels as a <see cref="RequestData"/>.</summary>
public class RobotRequestData : RequestData;

/// <summary>Base of the requests of game masters.</summary>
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

/// <summary>Base of the requests to the scheduler.</summary>
public class ScheduleRequestData : RequestData;

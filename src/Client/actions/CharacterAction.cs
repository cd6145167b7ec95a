using Common;

namespace Client;

public class CharacterAction : BaseAction
{
    /// <summary>The acting character; none when something else acts.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;
}

/// <summary>An action of a character that lasts some seconds from the server's start.</summary>
public class CharacterTimedAction : CharacterAction
{
    protected float myTime;
    protected long myStartTime;

    protected override void StartImpl()
    {
        var entity = (CharacterTimedActionEntity)myEntity;
        (myTime, myStartTime) = (entity.Time, entity.StartTime);
    }

    protected override void UpdateImpl()
    {
        if (new ActionTime(myStartTime, myTime).IsOver) myShouldEnd = true;
    }
}

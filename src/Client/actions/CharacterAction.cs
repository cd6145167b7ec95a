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
    protected ActionTime myTime;

    protected override void StartImpl() => myTime = new(myEntity.StartTime, ((CharacterTimedActionEntity)myEntity).Time);
    protected override void UpdateImpl() => myShouldEnd |= myTime.IsOver;
}

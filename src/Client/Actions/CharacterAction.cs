namespace Client;

public class CharacterAction : BaseAction
{
    /// <summary>The acting character; null if the object isn't a character.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;
}

/// <summary>A character action whose duration is defined by its entity.</summary>
public class CharacterTimedAction : CharacterAction;

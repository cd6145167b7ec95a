namespace Client;

public class CharacterAction : BaseAction
{
    /// <summary>The acting character; null if the object isn't a character.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;
}

/// <summary>A character action with a duration, which its entity defines.</summary>
public class CharacterTimedAction : CharacterAction;

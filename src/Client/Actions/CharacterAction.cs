namespace Client;

public class CharacterAction : BaseAction
{
    /// <summary>The acting character; none when something else acts.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;
}

/// <summary>An action of a character that lasts some seconds from the server's start. Its record knows when it is over.</summary>
public class CharacterTimedAction : CharacterAction;

namespace Common;

/// <summary>What is counted for a character during a match.</summary>
public abstract class CharacterRecord : MySerializable
{
    /// <summary>The character's entity.</summary>
    public int CharacterId;

    /// <summary>The character in a match; none when it isn't there.</summary>
    public CharacterEntity? GetCharacter(Game game) => game.Find<CharacterEntity>(CharacterId);
}

namespace Common;

/// <summary>A character as it was when the match ended, for the result screens.</summary>
public sealed class CharacterCompleteInfo(CharacterEntity character)
{
    public int Id = character.Id;
    public int Faction = character.Faction;
    public string Name = character.Name;
    public int WinActionId = character.WinActionId, LoseActionId = character.LoseActionId, MVPActionId = character.MVPActionId;
    public int PlayerId = character.PlayerID;
    public CharacterInfo CharacterInfo = character.CharacterInfo;
}

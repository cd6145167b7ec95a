namespace Common;

/// <summary>How a match ended for the local player.</summary>
public class GameResult
{
    public bool Win;
    public int WinFaction;
    public GameCompleteType CompleteType;
    public Dictionary<PlayerItemType, int> AwardDict = [];
    public Dictionary<MoneyReason, int> MoneyReason = [];
    /// <summary>His character; it stands among all others, too.</summary>
    public CharacterCompleteInfo MeCharacter;
    public List<CharacterCompleteInfo> EndCharacterList = [];
    /// <summary>Entity ids of the best characters.</summary>
    public List<int> Mvp = [];
    public int Rank, KillCount;
}

namespace Common;

/// <summary>How a match ended for the local player.</summary>
public class GameResult
{
    public bool Win;
    public int WinFaction;
    public GameCompleteType CompleteType;
    public Dictionary<PlayerItemType, int> AwardDict = [];
    public Dictionary<MoneyReason, int> MoneyReason = [];
    /// <summary>The local player's character. EndCharacterList contains it too.</summary>
    public CharacterCompleteInfo MeCharacter;
    public List<CharacterCompleteInfo> EndCharacterList = [];
    /// <summary>Entity ids of the best players' characters.</summary>
    public List<int> Mvp = [];
    public int Rank, KillCount;
}

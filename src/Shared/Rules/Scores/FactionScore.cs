namespace Common;

/// <summary>The score of each side of a match.</summary>
public sealed class FactionScore : MySerializable
{
    public Dictionary<int, int> FactionScoreDict = [];

    /// <summary>What the scores mean. Set by the mode of the match.</summary>
    public FactionScoreInfo? Info;

    /// <summary>Raised with the side and its score, even if the score hasn't changed.</summary>
    public event Action<int, int>? OnFactionScoreUpdated;

    public int GetFactionScore(int faction) => FactionScoreDict.GetValueOrDefault(faction);

    public void UpdateFactionScore(int faction, int score)
    {
        FactionScoreDict[faction] = score;
        OnFactionScoreUpdated?.Invoke(faction, score);
    }

    public void ClearListener() => OnFactionScoreUpdated = null;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref FactionScoreDict, Codecs.SByte, Codecs.Byte, CollectionOptions.CountAsByte);
    }
}

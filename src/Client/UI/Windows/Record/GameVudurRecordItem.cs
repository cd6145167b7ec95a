using Common;
using Engine;

namespace Client;

/// <summary>A row for a mode with many teams, where the final position counts.</summary>
public sealed class GameVudurRecordItem : GameRecordItem
{
    /// <summary>How often the player finished within each range of positions.</summary>
    public List<Text> RankCount;

    /// <summary>First and last position of each range.</summary>
    public List<int> MinRank, MaxRank;

    public override void DataLoaded(PlayerGameData data)
    {
        base.DataLoaded(data);
        for (var i = 0; i < RankCount.Count; i++)
        {
            var sum = 0;
            for (var position = MinRank[i]; position <= MaxRank[i]; position++) sum += data.RankCount.ElementAtOrDefault(position);
            RankCount[i].Content = $"{sum}";
        }
    }
}

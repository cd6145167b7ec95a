namespace Common;

/// <summary>How well a player did in a match.</summary>
public enum GameStyleRate { Bad, Good, Excellent }

/// <summary>The styles of a player's last matches in one mode, which determine the style of the next one.</summary>
public class PlayerGameStyleInfo : MySerializable
{
    public int PlayCount;

    /// <summary>The styles of the last two matches, most recent first.</summary>
    public GameStyle[] LastGameStyle = new GameStyle[2];

    public GameStyleRate LastGameRate;

    /// <summary>Matches lost in a row.</summary>
    public int ConLoseCount;

    public override void Fields(Serializer w)
    {
        w.Int32(ref PlayCount);
        w.Byte(ref LastGameStyle[0]);
        w.Byte(ref LastGameStyle[1]);
        w.Byte(ref LastGameRate);
        w.UInt16(ref ConLoseCount);
    }

    public void Record(GameStyle style, GameStyleRate rate, bool win)
    {
        PlayCount++;
        (LastGameStyle[0], LastGameStyle[1]) = (style, LastGameStyle[0]);
        LastGameRate = rate;
        ConLoseCount = win ? 0 : ConLoseCount + 1;
    }

    /// <summary>
    /// Returns the style of the next match. New players move forwards or backwards through the styles First to Third, depending on how well
    /// they play. Later, a player who keeps losing gets an easier match.
    /// </summary>
    /// <param name="hasGuide">Whether the mode has a guided first match.</param>
    public GameStyle GetNextStyle(bool hasGuide)
    {
        if (PlayCount == 0) return hasGuide ? GameStyle.First : GameStyle.Normal;

        var (last, before) = (LastGameStyle[0], LastGameStyle[1]);
        if (last is GameStyle.First or GameStyle.Second or GameStyle.Third)
        {
            if (PlayCount > 4) return GameStyle.Normal;
            return (last, LastGameRate) switch
            {
                (GameStyle.First, GameStyleRate.Bad) => GameStyle.First,
                (GameStyle.First, GameStyleRate.Good) => GameStyle.Second,
                (GameStyle.First, _) => GameStyle.Third,
                (GameStyle.Second, GameStyleRate.Bad) => before == GameStyle.Second ? GameStyle.First : GameStyle.Second,
                (GameStyle.Second, GameStyleRate.Good) => GameStyle.Third,
                (GameStyle.Third, GameStyleRate.Bad) => before == GameStyle.Third ? GameStyle.Second : GameStyle.Third,
                _ => GameStyle.Normal,
            };
        }

        var maxLosses = PlayCount switch { <= 10 => 1, <= 20 => 2, _ => 5 };
        return ConLoseCount >= maxLosses ? GameStyle.Compensate : GameStyle.Normal;
    }
}

namespace Common;

/// <summary>
/// What knock-outs and finished matches bring. Four families of modes have formulas of their own, so that they can part
/// ways; so far they agree, and rank, style and the strength of robots change nothing.
/// </summary>
public static partial class Formula
{
    const int WinMoney = 10, LoseMoney = 5, MvpMoney = 5;
    const int MatchExp = 40;

    /// <summary>Coins for a knock-out by a character of a level.</summary>
    public static int KILL_MONEY(int level, bool killer, int hp) => killer ? 2 * level + 2 : 0;
    public static int KILL_MONEY_ARENA(int level, bool killer, int hp) => KILL_MONEY(level, killer, hp);

    /// <param name="end">Whether the player stayed to the end.</param>
    /// <param name="reasons">What each part is given for.</param>
    public static int AWARD_MONEY_TEAM(int rank, bool end, bool win, bool mvp, out Dictionary<MoneyReason, int> reasons)
    {
        reasons = [];
        if (!end) return 0;
        if (win) reasons[MoneyReason.Win] = WinMoney;
        else reasons[MoneyReason.Lose] = LoseMoney;
        if (mvp) reasons[MoneyReason.Mvp] = MvpMoney;
        return reasons.Values.Sum();
    }

    public static int AWARD_MONEY_ARENA(int rank, bool end, bool win, bool mvp, out Dictionary<MoneyReason, int> reasons) =>
        AWARD_MONEY_TEAM(0, end, win, mvp, out reasons);
    public static int AWARD_MONEY_C4(int rank, bool end, bool win, bool mvp, out Dictionary<MoneyReason, int> reasons) =>
        AWARD_MONEY_TEAM(0, end, win, mvp, out reasons);
    public static int AWARD_MONEY_VUDUR(int rank, bool end, bool win, bool mvp, out Dictionary<MoneyReason, int> reasons) =>
        AWARD_MONEY_TEAM(0, end, win, mvp, out reasons);

    /// <summary>Stars of the rank; leaving early costs one.</summary>
    public static int AWARD_SCORE_TEAM(int rank, bool end, bool win) => end && win ? 1 : -1;
    public static int AWARD_SCORE_ARENA(int rank, bool end, bool win) => AWARD_SCORE_TEAM(rank, end, win);
    public static int AWARD_SCORE_C4(int rank, bool end, bool win) => AWARD_SCORE_TEAM(rank, end, win);
    public static int AWARD_SCORE_VUDUR(int rank, bool end, bool win) => AWARD_SCORE_TEAM(rank, end, win);

    public static int AWARD_EXP_TEAM(int rank, bool end, bool win) => end ? MatchExp : 0;
    public static int AWARD_EXP_ARENA(int rank, bool end, bool win) => AWARD_EXP_TEAM(rank, end, win);
    public static int AWARD_EXP_C4(int rank, bool end, bool win) => AWARD_EXP_TEAM(rank, end, win);
    public static int AWARD_EXP_VUDUR(int rank, bool end, bool win) => AWARD_EXP_TEAM(rank, end, win);

    public static int AWARD_MEDAL_TEAM(int rank, bool end, bool win, bool mvp)
    {
        if (!end) return 0;
        var medals = win ? 3 : 1;
        return mvp ? medals + 1 : medals;
    }

    public static int AWARD_MEDAL_ARENA(int rank, bool end, bool win, bool mvp) => AWARD_MEDAL_TEAM(rank, end, win, mvp);
    public static int AWARD_MEDAL_C4(int rank, bool end, bool win, bool mvp) => AWARD_MEDAL_TEAM(rank, end, win, mvp);
    public static int AWARD_MEDAL_VUDUR(int rank, bool end, bool win, bool mvp) => AWARD_MEDAL_TEAM(rank, end, win, mvp);
}

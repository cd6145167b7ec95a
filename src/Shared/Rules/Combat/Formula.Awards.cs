namespace Common;

/// <summary>
/// The rewards for knock-outs and finished matches. Four groups of modes have their own formulas so that they can differ. So far they are
/// the same, and ignore rank, style and the robots' strength.
/// </summary>
public static partial class Formula
{
    const int WinMoney = 10, LoseMoney = 5, MvpMoney = 5;
    const int MatchExp = 40;

    /// <summary>Returns the marbles that a character gets for a knock-out, depending on its level; 0 if it isn't the killer.</summary>
    public static int KILL_MONEY(int level, bool killer, int hp) => killer ? 2 * level + 2 : 0;
    public static int KILL_MONEY_ARENA(int level, bool killer, int hp) => KILL_MONEY(level, killer, hp);

    /// <param name="end">Whether the player stayed to the end.</param>
    /// <param name="reasons">The amount for each reason.</param>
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

    /// <summary>Returns the change in rank stars. Losing or leaving early costs one.</summary>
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

using Common;

namespace Server;

/// <summary>Formulas for the rewards of a group of modes.</summary>
sealed record AwardFormulas(
    AwardFormulas.MoneyFormula Money, AwardFormulas.EndFormula Score, AwardFormulas.EndFormula Exp, AwardFormulas.BestFormula Medal)
{
    public delegate int EndFormula(int rank, bool end, bool win);
    public delegate int BestFormula(int rank, bool end, bool win, bool mvp);
    public delegate int MoneyFormula(int rank, bool end, bool win, bool mvp, out Dictionary<MoneyReason, int> reasons);

    public static readonly AwardFormulas
        Team = new(Formula.AWARD_MONEY_TEAM, Formula.AWARD_SCORE_TEAM, Formula.AWARD_EXP_TEAM, Formula.AWARD_MEDAL_TEAM),
        Arena = new(Formula.AWARD_MONEY_ARENA, Formula.AWARD_SCORE_ARENA, Formula.AWARD_EXP_ARENA, Formula.AWARD_MEDAL_ARENA),
        Bomb = new(Formula.AWARD_MONEY_C4, Formula.AWARD_SCORE_C4, Formula.AWARD_EXP_C4, Formula.AWARD_MEDAL_C4),
        Rug = new(Formula.AWARD_MONEY_VUDUR, Formula.AWARD_SCORE_VUDUR, Formula.AWARD_EXP_VUDUR, Formula.AWARD_MEDAL_VUDUR);
}

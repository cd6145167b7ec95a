namespace Common;

/// <summary>
/// The ranks, the number of stars that each rank needs, and the grades that group them. Ranks and grades are counted from 1.
/// </summary>
public sealed class PlayerRankManager : ConfigManager
{
    const string GradeFile = Const.CONFIG_PATH + "player_grade_rank.csv";
    const string ScoreFile = Const.CONFIG_PATH + "player_rank_score.csv";

    public static PlayerRankManager Instance { get; } = new();

    /// <summary>The number of ranks in each grade.</summary>
    public List<int> GradeRankList { get; } = [];

    /// <summary>The score at which each rank is full.</summary>
    public List<int> RankScoreList { get; } = [];

    public int MaxGrade => GradeRankList.Count;
    public int MaxRank => RankScoreList.Count;

    protected override void Load() => ConfigException.Collect(
        () => CsvUtils.Read(GradeFile, row => GradeRankList.Add(row.Get<int>("rank"))),
        () => CsvUtils.Read(ScoreFile, row => RankScoreList.Add(row.Get<int>("score"))));

    public int CalcGradeByRank(int rank)
    {
        var end = 1;
        for (var grade = 1; grade <= MaxGrade; grade++)
        {
            end += GetGradeRank(grade);
            if (end > rank) return grade;
        }
        return MaxGrade;
    }

    /// <summary>Returns the number of ranks in a grade, or 0 if the grade doesn't exist.</summary>
    public int GetGradeRank(int grade) => grade < 1 || grade > MaxGrade ? 0 : GradeRankList[grade - 1];

    /// <summary>Returns the position of a rank within its grade, from 1. Ranks after the last grade are counted from its end.</summary>
    public int CalcRemainRank(int rank)
    {
        var first = 1;
        foreach (var ranks in GradeRankList)
        {
            if (first + ranks > rank) break;
            first += ranks;
        }
        return rank - first + 1;
    }

    /// <param name="scoreUp">
    /// 1 if the score has risen, otherwise 0. It matters when the score is exactly at the limit between two ranks: a rising score is still
    /// in the lower rank, with all its stars, but a falling score is still in the higher one, with no stars left.
    /// </param>
    public int CalcRankByScore(int score, int scoreUp)
    {
        var rank = RankScoreList.FindIndex(full => score < scoreUp + full);
        return rank < 0 ? MaxRank : rank + 1;
    }

    /// <summary>Returns the number of stars that a score has within its rank.</summary>
    public int CalcRemainScore(int rank, int score) => rank <= 1 ? score : score - RankScoreList[Math.Min(rank, MaxRank) - 2];

    /// <summary>Returns the number of stars that a rank needs.</summary>
    public int GetRankScore(int rank)
    {
        if (rank <= 1) return RankScoreList[0];
        rank = Math.Min(rank, MaxRank);
        return RankScoreList[rank - 1] - RankScoreList[rank - 2];
    }
}

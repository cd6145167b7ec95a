using Common;

namespace Client;

/// <summary>The ways from the lobby into a mode. The player is told why when the server refuses.</summary>
public static class MatchLauncher
{
    static readonly GameInfo[] modes = [.. GameManager.Instance.GameInfoList.Where(static mode => WindowManager.HasWindow(mode.UI))];

    /// <summary>The modes that the lobby offers. One that has no interface for a match can't be played yet.</summary>
    public static IReadOnlyList<GameInfo> Modes => modes;

    public static int SelectedIndex => IndexOf(MeManager.Instance.SelectedGameInfo);

    /// <summary>Where a mode stands among them. If it isn't there, that is the first.</summary>
    public static int IndexOf(GameInfo? mode) => Math.Max(Array.IndexOf(modes, mode), 0);

    /// <summary>The toy that stands in front plays: the server knows it.</summary>
    public static void Start(GameInfo mode) => OperStartGame.DoOperation(mode.ClassId, 0, 0, static (_, errCode) =>
    {
        if (errCode == 0) RobotAnimator.Instance?.Cheer();
        else ErrUtils.ShowError(errCode);
    });

    /// <summary>Leads somebody who has never played into the first lesson. If there is none now, he is simply in the lobby.</summary>
    /// <returns>Whether the lesson was asked for.</returns>
    public static bool StartLesson()
    {
        if (MeManager.MainPlayer is not { DataEndCount: 0 }) return false;
        var lesson = GameManager.Instance.GameInfoDict.Values.FirstOrDefault(static mode => mode.GameType == GameType.Guide);
        if (lesson == null) return false;
        OperStartGame.DoOperation(lesson.ClassId, 0, 0);
        return true;
    }

    /// <summary>Whoever went away in the middle of the first lesson is asked whether he goes on with it.</summary>
    public static void OfferLesson()
    {
        if (MeManager.MainPlayer is not { DataEndCount: 0 }) return;
        ConfirmDialog.Popup(LanguageManager.Instance.GetText("msg_lesson_again"), static () => StartLesson());
    }

    /// <param name="created">Follows when the server has agreed.</param>
    public static void CreateTeam(GameInfo mode, Action? created = null) =>
        OperPlayerTeamCreate.DoOperation(mode.ClassId, false, -1, (_, _) =>
        {
            TeamManager.Instance.HasJustCreatedTeam = true;
            created?.Invoke();
        });
}

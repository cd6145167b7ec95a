using Common;

namespace Client;

/// <summary>The ways from the lobby into a mode. The player is told why when the server refuses.</summary>
public static class GameEntry
{
    /// <summary>The modes that the lobby offers. One that has no interface for a match can't be played yet.</summary>
    public static IReadOnlyList<GameInfo> Modes { get; } = [.. GameManager.Instance.GameInfoList.Where(mode => WindowManager.HasWindow(mode.UI))];

    /// <summary>Where the chosen mode stands among them. If it isn't there, that is the first.</summary>
    public static int ChosenIndex => Modes.Index().FirstOrDefault(static mode => mode.Item == MeManager.Instance.SelectedGameInfo).Index;

    /// <summary>The toy that stands in front plays.</summary>
    public static void Start(GameInfo mode) => OperStartGame.DoOperation(mode.ClassId, CharacterSelector.Instance?.GetCurrentCharacterId() ?? 0, 0, (_, errCode) =>
    {
        if (errCode == 0) RobotAnimator.Instance?.Cheer();
        else ErrUtils.Tell(errCode);
    });

    /// <summary>Leads somebody who has never played into the first lesson. If there is none now, he is simply in the lobby.</summary>
    /// <returns>Whether the lesson was asked for.</returns>
    public static bool StartLesson()
    {
        if (MeManager.MainPlayer is not { DataEndCount: 0 }) return false;
        if (GameManager.Instance.GameInfoDict.Values.FirstOrDefault(mode => mode.GameType == GameType.Guide) is not { } lesson) return false;
        OperStartGame.DoOperation(lesson.ClassId, 0, 0, null);
        return true;
    }

    /// <summary>Whoever went away in the middle of the first lesson is asked whether he goes on with it.</summary>
    public static void OfferLesson()
    {
        if (MeManager.MainPlayer is { DataEndCount: 0 }) ConfirmDialog.Popup(LanguageManager.Instance.GetText("msg_lesson_again"), () => StartLesson());
    }

    /// <param name="created">Follows when the server has agreed.</param>
    public static void CreateTeam(GameInfo mode, Action? created = null) =>
        OperPlayerTeamCreate.DoOperation(mode.ClassId, false, -1, (_, _) =>
        {
            TeamManager.Instance.IsWanted = true;
            created?.Invoke();
        });
}

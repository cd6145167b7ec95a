using Common;

namespace Client;

/// <summary>Helpers that start a game mode from the lobby. If the server rejects the request, the player sees the reason.</summary>
public static class MatchLauncher
{
    static readonly GameInfo[] modes = [.. GameManager.Instance.GameInfoList.Where(static mode => WindowManager.HasWindow(mode.UI))];

    /// <summary>The game modes that the lobby offers. Modes without a match interface can't be played yet.</summary>
    public static IReadOnlyList<GameInfo> Modes => modes;

    public static int SelectedIndex => IndexOf(MeManager.Instance.SelectedGameInfo);

    /// <summary>Returns the index of a mode in <see cref="Modes"/>, or 0 if it isn't there.</summary>
    public static int IndexOf(GameInfo? mode) => Math.Max(Array.IndexOf(modes, mode), 0);

    /// <summary>Starts a match with the selected toy, which the server already knows.</summary>
    public static void Start(GameInfo mode) => OperStartGame.DoOperation(mode.ClassId, 0, 0, static (_, errCode) =>
    {
        if (errCode == 0) RobotAnimator.Instance?.Cheer();
        else ErrUtils.ShowError(errCode);
    });

    /// <summary>Starts the tutorial, if there is one and the player has never finished a match.</summary>
    /// <returns>Whether the server was asked to start the tutorial.</returns>
    public static bool StartTutorial()
    {
        if (MeManager.MainPlayer is not { DataEndCount: 0 }) return false;
        var tutorial = GameManager.Instance.GameInfoDict.Values.FirstOrDefault(static mode => mode.GameType == GameType.Guide);
        if (tutorial == null) return false;
        OperStartGame.DoOperation(tutorial.ClassId, 0, 0);
        return true;
    }

    /// <summary>Asks a player who has never finished a match whether to continue the tutorial.</summary>
    public static void OfferTutorial()
    {
        if (MeManager.MainPlayer is not { DataEndCount: 0 }) return;
        ConfirmDialog.Popup(LanguageManager.Instance.GetText("msg_tutorial_again"), static () => StartTutorial());
    }

    /// <param name="onCreated">Called when the server has created the team.</param>
    public static void CreateTeam(GameInfo mode, Action? onCreated = null) =>
        OperPlayerTeamCreate.DoOperation(mode.ClassId, false, -1, (_, _) =>
        {
            TeamManager.Instance.HasJustCreatedTeam = true;
            onCreated?.Invoke();
        });
}

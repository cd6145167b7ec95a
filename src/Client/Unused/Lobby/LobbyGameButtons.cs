using Common;
using Engine;

namespace Client;

/// <summary>
/// Base class for buttons that use the mode selected in the lobby. They are grey while that mode is locked for the player.
/// </summary>
public abstract class LobbyGameButton : Component
{
    public Button myBtn;
    public GrayUI myGray;

    protected override void WhenCreated() => myBtn.Clicked += Click;

    protected override void WhenStarted()
    {
        Evaluate();
        this.Listen(MeManager.Instance, nameof(MeManager.OnSelectedGameUpdate), Evaluate);
    }

    protected abstract void Click(GameInfo mode);

    void Click()
    {
        if (MeManager.Instance.SelectedGameInfo is { } mode) Click(mode);
    }

    void Evaluate()
    {
        if (MeManager.Instance.SelectedGameInfo is not { } mode || MeManager.MainPlayer is not { } player) return;
        myGray.SetGray(FunctionLimitManager.Instance.IsGameLimit(player, mode.ClassId));
        myBtn.Interactable = !myGray.Gray;
    }
}

/// <summary>Starts a match.</summary>
public sealed class LobbyEnterGameBtn : LobbyGameButton
{
    protected override void Click(GameInfo mode) => MatchLauncher.Start(mode);
}

/// <summary>Creates a team. Its window opens when the server sends the team.</summary>
public sealed class LobbyCreateTeamBtn : LobbyGameButton
{
    protected override void Click(GameInfo mode) => MatchLauncher.CreateTeam(mode);
}

using Common;
using Engine;

namespace Client;

/// <summary>A window for creating a room for a mode, or joining a friend's room.</summary>
public sealed class TeamGamePanel : Component
{
    public Button myCreateTeamBtn;

    protected override void WhenCreated()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnSelectedGameUpdate), UpdateCreateButton);
        UpdateCreateButton();
        // The room's window opens when the server's message for it arrives. This window only has to close.
        myCreateTeamBtn.Clicked += () =>
        {
            if (TeamManager.CheckCanJoin() && MeManager.Instance.SelectedGameInfo is { } mode)
                MatchLauncher.CreateTeam(mode, () => WindowManager.Instance.Close(Obj));
        };
    }

    /// <summary>Disables the button for modes that the player hasn't unlocked yet.</summary>
    void UpdateCreateButton()
    {
        if (MeManager.Instance.SelectedGameInfo is not { } mode) return;
        myCreateTeamBtn.Interactable = !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);
    }
}

using Common;
using Engine;

namespace Client;

/// <summary>The way to friends: make a room for a mode, or go into somebody's.</summary>
public sealed class TeamGamePanel : Component
{
    public Button myCreateTeamBtn;

    protected override void WhenCreated()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnSelectedGameUpdate), UpdateCreateButton);
        UpdateCreateButton();
        // The room opens when the server tells of it, and takes the place of this window.
        myCreateTeamBtn.Clicked += () =>
        {
            if (TeamManager.CheckCanJoin() && MeManager.Instance.SelectedGameInfo is { } mode)
                MatchLauncher.CreateTeam(mode, () => WindowManager.Instance.Close(Obj));
        };
    }

    /// <summary>There are no rooms yet for a mode that the player may not play.</summary>
    void UpdateCreateButton()
    {
        if (MeManager.Instance.SelectedGameInfo is not { } mode) return;
        myCreateTeamBtn.Interactable = !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);
    }
}

using Engine;

namespace Client;

/// <summary>The way to friends: make a room for a mode, or go into somebody's.</summary>
public sealed class TeamGamePanel : Component
{
    public Button myCreateTeamBtn;

    /// <summary>The room opens when the server tells of it, and takes the place of this window.</summary>
    protected override void WhenCreated() => myCreateTeamBtn.Clicked += () =>
    {
        if (TeamManager.MayJoin() && MeManager.Instance.SelectedGameInfo is { } mode)
            GameEntry.CreateTeam(mode, () => WindowManager.Instance.Close(Obj));
    };
}

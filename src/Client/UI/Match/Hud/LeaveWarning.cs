using Engine;

namespace Client;

/// <summary>Warns of the penalty for leaving, if there is one. In the tutorial it says that leaving skips it.</summary>
public sealed class LeaveWarning : Component
{
    public SceneObject myCosts, myFree, mySkips;

    protected override void WhenEnabled()
    {
        var costs = HasLeavePenalty;
        var skips = ExitGameBtn.IsInTutorial;
        myCosts.Active = costs;
        mySkips.Active = skips;
        myFree.Active = !costs && !skips;
    }

    static bool HasLeavePenalty =>
        MeManager.MainGame is { Started: true, End: false } game && MeManager.MainPlayer is { } player && game.Info.HasLeavePenalty(player);
}

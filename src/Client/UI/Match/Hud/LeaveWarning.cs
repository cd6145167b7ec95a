using Common;
using Engine;

namespace Client;

/// <summary>Warns of the penalty for leaving, if there is one. In the tutorial it says how to continue later.</summary>
public sealed class LeaveWarning : Component
{
    public SceneObject myCosts, myFree, myTutorial;

    protected override void WhenEnabled()
    {
        var costs = HasLeavePenalty;
        var isTutorial = MeManager.MainGame is { Info.GameType: GameType.Guide };
        myCosts.Active = costs;
        myTutorial.Active = isTutorial;
        myFree.Active = !costs && !isTutorial;
    }

    static bool HasLeavePenalty =>
        MeManager.MainGame is { Started: true, End: false } game && MeManager.MainPlayer is { } player && game.Info.HasLeavePenalty(player);
}

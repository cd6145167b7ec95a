using Common;
using Engine;

namespace Client;

/// <summary>Leaves the match and goes back to the lobby. Whoever leaves the first lesson has skipped it and gets what it brings.</summary>
public class ExitGameBtn : Component
{
    public Button myButton;

    /// <summary>Whether the player is in the first lesson.</summary>
    public static bool IsInLesson => MeManager.MainGame is { Started: true, End: false, Info.GameType: GameType.Guide };

    protected override void WhenStarted() => myButton.Clicked += ButtonClickHandler;

    protected virtual void ButtonClickHandler()
    {
        myButton.Interactable = false;
        if (IsInLesson)
        {
            EndGameBehaviour.End();
            return;
        }
        LobbyManager.Instance.ExitGame((_, _) =>
        {
            if (myButton.IsAlive()) myButton.Interactable = true;
            MySceneManager.Instance.EnterLobbyScene();
        });
    }
}

/// <summary>Says what leaving costs, but only when it does; leaving the first lesson is skipping it.</summary>
public sealed class LeaveWarning : Component
{
    public SceneObject myCosts, myFree, mySkips;

    protected override void WhenEnabled()
    {
        var costs = HasLeavePenalty;
        var skips = ExitGameBtn.IsInLesson;
        myCosts.Active = costs;
        mySkips.Active = skips;
        myFree.Active = !costs && !skips;
    }

    static bool HasLeavePenalty =>
        MeManager.MainGame is { Started: true, End: false } game && MeManager.MainPlayer is { } player && game.Info.HasLeavePenalty(player);
}

/// <summary>Goes when the match is over: whoever left then would miss his result. Who only watches has none.</summary>
public sealed class MatchOnlyUI : GameUIBase
{
    public override void Init()
    {
        if (MeManager.Instance.IsObserve || MeManager.MainGame is not { } game) return;
        if (game.End) Hide(0);
        else this.Listen(game, nameof(game.OnGameComplete), Hide);
    }

    void Hide(int winFaction) => Obj.Active = false;
}

/// <summary>A way out of matches that can be left at any time: private ones, and practice.</summary>
public sealed class ExitPrivateGameBtn : ExitGameBtn
{
    const int PracticeModeId = 24;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (MeManager.MainGame is not ({ IsPrivate: true } or { Info.ClassId: PracticeModeId })) Obj.Active = false;
    }
}

using Engine;

namespace Client;

/// <summary>Leaves the match and goes back to the lobby.</summary>
public class ExitGameBtn : Component
{
    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += ButtonClickHandler;

    protected virtual void ButtonClickHandler()
    {
        myButton.Interactable = false;
        LobbyManager.Instance.ExitGame((_, _) =>
        {
            if (myButton.IsAlive()) myButton.Interactable = true;
            MySceneManager.Instance.EnterLobbyScene();
        });
    }
}

/// <summary>Says what leaving costs, but only when it does.</summary>
public sealed class LeaveWarning : Component
{
    public SceneObject myCosts, myFree;

    protected override void WhenEnabled()
    {
        var costs = MeManager.MainGame is { Started: true, End: false, Info: var mode } && MeManager.MainPlayer is { } player && mode.LeavingCosts(player);
        (myCosts.Active, myFree.Active) = (costs, !costs);
    }
}

/// <summary>A way out of matches that can be left at any time: private ones, and practice.</summary>
public sealed class ExitPrivateGameBtn : ExitGameBtn
{
    const int Practice = 24;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (MeManager.MainGame is not ({ IsPrivate: true } or { Info.ClassId: Practice })) Obj.Active = false;
    }
}

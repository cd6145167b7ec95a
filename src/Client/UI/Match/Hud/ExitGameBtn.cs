using Common;
using Engine;

namespace Client;

/// <summary>Leaves the match and returns to the lobby.</summary>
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

/// <summary>
/// Hides its object or closes its window at the end of the match: players have no use for it then, and by leaving they would miss the
/// result. Observers get no result, so for them it stays visible.
/// </summary>
public sealed class MatchOnlyUI : GameUIBase
{
    public override void Init()
    {
        if (MeManager.Instance.IsObserve || MeManager.MainGame is not { } game) return;
        if (game.End) Hide(0);
        else this.Listen(game, nameof(game.OnGameComplete), Hide);
    }

    void Hide(int winFaction)
    {
        if (Obj.Get<PopupWindow>() != null) WindowManager.Instance.Close(Obj);
        else Obj.Active = false;
    }
}

/// <summary>The exit button of matches that can be left at any time: private matches and practice.</summary>
public sealed class ExitPrivateGameBtn : ExitGameBtn
{
    const int PracticeModeId = 24;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (MeManager.MainGame is not ({ IsPrivate: true } or { Info.ClassId: PracticeModeId })) Obj.Active = false;
    }
}

using System.Collections;
using Engine;

namespace Client;

/// <summary>Button that plays an effect and then closes its own window.</summary>
public sealed class CloseWindowFadeBtn : Component
{
    public Button myButton;

    /// <summary>By default the effect of the window itself.</summary>
    public UIEffectListPrefab? myEffect;

    /// <summary>Whether the effect is played from its start, rather than backwards from its end.</summary>
    public bool myForward = true;

    Routine? closing;

    protected override void WhenCreated() => myButton.Clicked += () =>
    {
        if (closing is not { IsRunning: true }) closing = Run(FadeAndClose());
    };

    IEnumerator FadeAndClose()
    {
        myEffect ??= Obj.FindInParents<UIEffectListPrefab>();
        var window = Obj.FindInParents<PopupWindow>();
        var openCount = window?.OpenCount;
        Rewind();
        if (myForward) myEffect?.PlayForward();
        else myEffect?.PlayReverse();
        yield return Wait.Seconds(myEffect?.myTime ?? 0);
        if (window == null) yield break;
        if (window.OpenCount == openCount)
        {
            WindowManager.Instance.Close(window.Obj);
            yield break;
        }
        // The window has been opened again in the meantime, with something new to show.
        myEffect?.Stop();
        Rewind();
    }

    void Rewind()
    {
        if (myForward) myEffect?.ResetToStart();
        else myEffect?.ResetToEnd();
    }
}

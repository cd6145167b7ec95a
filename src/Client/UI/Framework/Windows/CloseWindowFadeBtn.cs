using System.Collections;
using Engine;

namespace Client;

/// <summary>Button that plays an effect and then closes its own window.</summary>
public sealed class CloseWindowFadeBtn : Component
{
    public Button myButton;

    /// <summary>By default the effect of the window itself.</summary>
    public UIEffectListPrefab? myEffect;

    /// <summary>Whether to play the effect forwards rather than backwards.</summary>
    public bool myForward = true;

    Routine? closeRoutine;

    protected override void WhenCreated() => myButton.Clicked += () =>
    {
        if (closeRoutine is not { IsRunning: true }) closeRoutine = Run(FadeAndClose());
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
        // Keep the window open, because it has been reopened with new content in the meantime.
        myEffect?.Stop();
        Rewind();
    }

    void Rewind()
    {
        if (myForward) myEffect?.ResetToStart();
        else myEffect?.ResetToEnd();
    }
}

using System.Collections;
using Engine;

namespace Client;

/// <summary>Plays an effect and then closes the window that the button belongs to.</summary>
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
        var openings = window?.OpenCount;
        Rewind();
        if (myForward) myEffect?.PlayForward();
        else myEffect?.PlayReverse();
        yield return Wait.Seconds(myEffect?.myTime ?? 0);
        if (window == null) yield break;
        if (window.OpenCount == openings)
        {
            WindowManager.Instance.Close(window.Obj);
            yield break;
        }
        // It has opened again meanwhile, and has something new to say.
        myEffect?.Stop();
        Rewind();
    }

    void Rewind()
    {
        if (myForward) myEffect?.ResetToStart();
        else myEffect?.ResetToEnd();
    }
}

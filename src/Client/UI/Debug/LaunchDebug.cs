using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Hidden switch for debug mode: the player taps the element, and then touches the screen with the right number of fingers at each step.
/// The element shakes after the tap and after each step.
/// </summary>
public sealed class LaunchDebug : Component
{
    const float MaxShakeScale = 1.2f;

    public UGUIEventListener? myShakeEL;

    /// <summary>Pause after each step, in seconds.</summary>
    public float myShakeT = 0.5f;

    int[] steps = [];
    bool myInsert;

    protected override void WhenCreated()
    {
        steps = DebugSettings.TouchSequence;
        if (myShakeEL != null && steps.Length > 0) myShakeEL.onClick += InsertPassword;
    }

    void InsertPassword(SceneObject element)
    {
        if (myInsert) return;
        myInsert = true;
        Run(WaitForTouches(element));
    }

    IEnumerator WaitForTouches(SceneObject element)
    {
        Run(Shake(element, 0.1f));
        yield return Wait.Seconds(myShakeT);
        foreach (var fingers in steps)
        {
            yield return Wait.Until(() => Input.Touches.Count == fingers);
            Run(Shake(element, 0.1f));
            yield return Wait.Seconds(myShakeT);
        }
        yield return Wait.Seconds(1);
        SettingManager.Instance.IsDebug = true;
        Run(Shake(element, 0.2f));
    }

    /// <summary>Scales the element up and down twice, with decreasing strength.</summary>
    static IEnumerator Shake(SceneObject element, float seconds)
    {
        var (size, start) = (element.LocalScale, Time.Seconds);
        while (Time.Seconds - start < seconds)
        {
            var passed = (float)(Time.Seconds - start) / seconds;
            element.LocalScale = size * (1 + (MaxShakeScale - 1) * MathF.Sin(passed * 4 * MathF.PI) * (1 - passed));
            yield return null;
        }
        element.LocalScale = size;
    }
}

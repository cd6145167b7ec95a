using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Shows what is meant for developers, once the right numbers of fingers have lain on the screen. Its element shakes at each step.
/// </summary>
public sealed class LaunchDebug : Component
{
    const float Amount = 1.2f;

    public UGUIEventListener? myShakeEL;

    /// <summary>Seconds after each step.</summary>
    public float myShakeT = 0.5f;

    int[] steps = [];
    bool myInsert;

    protected override void WhenCreated()
    {
        steps = DebugSettings.Touches;
        if (myShakeEL != null && steps.Length > 0) myShakeEL.onClick += InsertPassword;
    }

    void InsertPassword(SceneObject element)
    {
        if (myInsert) return;
        myInsert = true;
        Run(Follow(element));
    }

    IEnumerator Follow(SceneObject element)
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

    /// <summary>Swings to and fro twice, less and less.</summary>
    static IEnumerator Shake(SceneObject element, float seconds)
    {
        var (size, start) = (element.LocalScale, Time.Seconds);
        while (Time.Seconds - start < seconds)
        {
            var passed = (float)(Time.Seconds - start) / seconds;
            element.LocalScale = size * (1 + (Amount - 1) * MathF.Sin(passed * 4 * MathF.PI) * (1 - passed));
            yield return null;
        }
        element.LocalScale = size;
    }
}

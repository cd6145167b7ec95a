using Engine;

namespace Client;

/// <summary>Fades out a part of the lobby while a window covers the lobby, because the larger windows would cut it off.</summary>
public sealed class FadeBehindWindows : Component
{
    /// <summary>Change of the opacity per second.</summary>
    const float Speed = 6;

    public Group myGroup;

    protected override void EachFrame()
    {
        var step = Speed * Time.UnscaledDelta;
        var target = WindowManager.Instance.HasCoveringWindow() ? 0 : 1;
        myGroup.Opacity += Math.Clamp(target - myGroup.Opacity, -step, step);
    }
}

using Engine;

namespace Client;

/// <summary>Shows or hides an object halfway through the tween.</summary>
public sealed class UGUITweenActive : UGUIValueTweener<bool>
{
    /// <summary>The object to show or hide; by default the tween's own object.</summary>
    public SceneObject? obj;

    SceneObject Target => obj.OrNull() ?? Obj;

    public override bool value { get => Target.Active; set => Target.Active = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = factor < 0.5f ? from : to;
}

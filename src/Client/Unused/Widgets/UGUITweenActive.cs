using Engine;

namespace Client;

/// <summary>Switches an object on or off at half time.</summary>
public sealed class UGUITweenActive : UGUIValueTweener<bool>
{
    /// <summary>What is switched; by default the tween's own object.</summary>
    public SceneObject? obj;

    SceneObject Target => obj.OrNull() ?? Obj;

    public override bool value { get => Target.Active; set => Target.Active = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = factor < 0.5f ? from : to;
}

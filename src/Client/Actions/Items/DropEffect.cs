using System.Numerics;
using Engine;

namespace Client;

/// <summary>How something gets from whoever had it to its place on the floor.</summary>
static class DropEffect
{
    /// <summary>Seconds for which the place where it lands is marked.</summary>
    const float TargetLifetime = 1;

    /// <param name="from">None when nobody knows who had it: it lies there at once.</param>
    /// <param name="effect">Brings it there; none for the usual one.</param>
    /// <returns>The running effect.</returns>
    public static SceneObject? Play(SceneObject thing, SceneObject? from, Vector3 pos, Quaternion rot, SceneObject? effect = null)
    {
        effect ??= TriggerManager.Instance?.myAccessoryDropTrigger;
        thing.Position = effect != null && from != null ? from.Position with { Y = pos.Y } : pos;
        thing.Rotation = rot;
        if (effect == null) return null;
        var mark = new SceneObject("tmpDropTarget") { Position = pos, Rotation = rot };
        mark.Destroy(TargetLifetime);
        return TriggerManager.ExecuteTrigger(effect, thing, mark);
    }
}

using System.Numerics;
using Engine;

namespace Client;

/// <summary>Shows how an item drops from its previous owner to its position on the ground.</summary>
static class DropEffect
{
    /// <summary>Lifetime of the temporary object that marks the landing point for the effect, in seconds.</summary>
    const float TargetLifetime = 1;

    /// <param name="from">The previous owner; if null, the item appears on the ground immediately.</param>
    /// <param name="effect">The effect that moves the item; null for the default one.</param>
    /// <returns>The running effect.</returns>
    public static SceneObject? Play(SceneObject item, SceneObject? from, Vector3 pos, Quaternion rot, SceneObject? effect = null)
    {
        effect ??= TriggerManager.Instance?.myAccessoryDropTrigger;
        item.Position = effect != null && from != null ? from.Position with { Y = pos.Y } : pos;
        item.Rotation = rot;
        if (effect == null) return null;
        var target = new SceneObject("tmpDropTarget") { Position = pos, Rotation = rot };
        target.Destroy(TargetLifetime);
        return TriggerManager.ExecuteTrigger(effect, item, target);
    }
}

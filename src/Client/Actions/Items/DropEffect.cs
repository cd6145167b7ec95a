using System.Numerics;
using Engine;

namespace Client;

/// <summary>How something gets from whoever had it to its place on the floor.</summary>
static class DropEffect
{
    /// <summary>Seconds for which the place where it lands is marked.</summary>
    const float MarkTime = 1;

    /// <param name="from">None when nobody knows who had it: it lies there at once.</param>
    public static void Play(SceneObject thing, SceneObject? from, Vector3 pos, Quaternion rot)
    {
        var effect = TriggerManager.Instance?.myAccessoryDropTrigger;
        thing.Position = effect != null && from != null ? from.Position with { Y = pos.Y } : pos;
        thing.Rotation = rot;
        if (effect == null) return;
        var mark = new SceneObject("tmpDropTarget") { Position = pos, Rotation = rot };
        TriggerManager.ExecuteTrigger(effect, thing, mark);
        mark.Destroy(MarkTime);
    }
}

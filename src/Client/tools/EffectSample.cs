using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Shows an effect as a match does: on the own toy, which the next one has hit hard.</summary>
public static class EffectSample
{
    public static void Play(SceneObject effect)
    {
        var (me, other) = (MeManager.MainCharacter!.Obj, MyGame.Instance!.myCharacters[1].MyCharacter!.Obj);
        TriggerManager.ExecuteTrigger(effect, me, other, param: new()
        {
            ["hit_pos"] = me.Position + new Vector3(0, 0.6f, 0), ["hit_rotation"] = Space.Look(me.Position - other.Position), ["hp"] = 5000, ["weight"] = 3, ["own"] = 3,
        });
    }
}

using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Finds the points to which effects are attached. Apart from bones, their names are "center" and "top" of a character, "weapon" for the
/// weapon that it holds, "skill", "target" for the skill's target position, and "assistant" for the skill's helper object, optionally
/// followed by a separator and a bone.
/// </summary>
public static partial class TriggerHelper
{
    const string Assistant = "assistant";

    /// <summary>Returns the object that an effect follows when it is attached to a named point.</summary>
    /// <param name="attachToSource">Whether to use the effect's source rather than its target.</param>
    public static SceneObject? GetParentObj(BaseTrigger trigger, bool attachToSource, string name)
    {
        if (name is "target" or "skill") return trigger.myParentSkill?.Obj;
        if (IsAssistant(name)) return GetAssistant(trigger);
        if (name != "weapon") return attachToSource ? trigger.mySource : trigger.myTarget;
        if (trigger.mySourceCharacter?.myEquipAgent.myWeapon is not { } weapon) return null;
        return (attachToSource ? weapon : trigger.myTargetCharacter?.myEquipAgent.myWeapon)?.Obj;
    }

    /// <summary>Finds the position, rotation and scale of a named point. Values that can't be found stay unchanged.</summary>
    public static void GetTransform(
        BaseTrigger trigger, SceneObject? parent, string name, ref Vector3 position, ref Quaternion rotation, ref Vector3 scale)
    {
        if (parent == null) return;
        var point = parent;
        switch (name)
        {
            case "center": position = GetPointAtHeight(parent, 0.5f); break;
            case "top": position = GetPointAtHeight(parent, 1); break;
            case "target":
                if (trigger.myParentSkill is not { mySkillEntity: { } aimed } caster) return;
                position = aimed.TargetPos;
                var toTarget = (aimed.TargetPos - caster.Obj.Position) with { Y = 0 };
                rotation = toTarget.LengthSquared() > 0.001f ? Space.LookAlong(toTarget) : Quaternion.Identity;
                scale = trigger.myParentAttacker?.WorldScale ?? scale;
                return;
            case "skill":
                if (trigger.myParentSkill is not { mySkillEntity: { } entity } skill) return;
                (position, rotation) = (skill.Obj.Position, skill.Obj.Rotation);
                scale = new(entity.Scale);
                return;
            case "weapon": position = parent.Position; break;
            default:
                if (IsAssistant(name))
                {
                    if (GetAssistant(trigger) is not { } helper) return;
                    point = helper;
                    name = name.Length > Assistant.Length ? name[(Assistant.Length + 1)..] : "";
                }
                point = GetTransform(point, name);
                position = point.Position;
                break;
        }
        (rotation, scale) = (point.Rotation, point.WorldScale);
    }

    /// <summary>Returns a bone of an object, or the object itself if it has no such bone.</summary>
    public static SceneObject GetTransform(SceneObject obj, string boneName) =>
        boneName == "" ? obj : obj.FindInChildren<AttachAgent>()?.getBone(boneName) ?? obj;

    static bool IsAssistant(string name) => name.StartsWith(Assistant, StringComparison.Ordinal);
    static SceneObject? GetAssistant(BaseTrigger trigger) => trigger.myParentSkill?.myAssistant?.myObj?.Obj;

    /// <param name="fraction">0 for the feet, 1 for the top of the head.</param>
    static Vector3 GetPointAtHeight(SceneObject obj, float fraction)
    {
        var height = obj.Get<MyCharacter>()?.myMoveAgent.GetMoveHeight() ?? 0;
        return obj.Position + new Vector3(0, height * obj.WorldScale.Y * fraction, 0);
    }

    static float Distance(SceneObject a, SceneObject b) => Vector3.Distance(a.Position, b.Position);
}

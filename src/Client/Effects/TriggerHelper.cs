using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Says where an effect belongs. Beside the names of bones it knows "center" and "top" of a character, "weapon" for what he holds, "skill",
/// its "target", and "assistant" with a sign and a bone for the skill's helper.
/// </summary>
public static partial class TriggerHelper
{
    const string Assistant = "assistant";

    /// <summary>The object that an effect follows for a name.</summary>
    /// <param name="attachToSource">Whether the one whom the effect is for is meant, rather than the one at whom it is aimed.</param>
    public static SceneObject? GetParentObj(BaseTrigger trigger, bool attachToSource, string name)
    {
        if (name is "target" or "skill") return trigger.myParentSkill?.Obj;
        if (IsAssistant(name)) return AssistantOf(trigger);
        if (name != "weapon") return attachToSource ? trigger.mySource : trigger.myTarget;
        if (trigger.mySourceCharacter?.myEquipAgent.myWeapon is not { } weapon) return null;
        return (attachToSource ? weapon : trigger.myTargetCharacter?.myEquipAgent.myWeapon)?.Obj;
    }

    /// <summary>Where a named point of an object is. What can't be found stays as it was given.</summary>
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
                var way = (aimed.TargetPos - caster.Obj.Position) with { Y = 0 };
                rotation = way.LengthSquared() > 0.001f ? Space.LookAlong(way) : Quaternion.Identity;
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
                    if (AssistantOf(trigger) is not { } helper) return;
                    point = helper;
                    name = name.Length > Assistant.Length ? name[(Assistant.Length + 1)..] : "";
                }
                point = GetTransform(point, name);
                position = point.Position;
                break;
        }
        (rotation, scale) = (point.Rotation, point.WorldScale);
    }

    /// <summary>A bone of an object, or the object itself.</summary>
    public static SceneObject GetTransform(SceneObject obj, string boneName) =>
        boneName == "" ? obj : obj.FindInChildren<AttachAgent>()?.getBone(boneName) ?? obj;

    static bool IsAssistant(string name) => name.StartsWith(Assistant, StringComparison.Ordinal);
    static SceneObject? AssistantOf(BaseTrigger trigger) => trigger.myParentSkill?.myAssistant?.myObj?.Obj;

    /// <param name="share">0 for its feet, 1 for the top of its head.</param>
    static Vector3 GetPointAtHeight(SceneObject obj, float share)
    {
        var height = obj.Get<MyCharacter>()?.myMoveAgent.GetMoveHeight() ?? 0;
        return obj.Position + new Vector3(0, height * obj.WorldScale.Y * share, 0);
    }

    // ---- orders

    static float Distance(SceneObject a, SceneObject b) => Vector3.Distance(a.Position, b.Position);
}

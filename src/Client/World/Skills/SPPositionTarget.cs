/*
 * Builds the object that a skill's effects use as their target. SkillScenario calls DoCreateTarget
 * when it starts, before it plays the effect and only if the skill has a source; the object is
 * destroyed along with this component.
 */
using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Creates a target for effects near the user of a skill, with a clear line of sight from the user.</summary>
public sealed class SPPositionTarget : Component
{
    public bool myRelativeToSource;
    public Vector3 myOffset;
    public bool myFixToGround = true;
    public float myGroundHeightFix = 1.5f;

    public Vector3 myTargetPos { get; private set; }
    public SceneObject? myTargetObj { get; private set; }
    public SkillScenario? mySkillScenario { get; private set; }

    public SceneObject DoCreateTarget(SkillScenario skill)
    {
        mySkillScenario = skill;
        var (source, target) = (skill.mySource!, skill.mySkillTarget ?? skill.mySource!);
        // Without a separate target there is no direction to derive, so the user's own rotation
        // turns the offset.
        var facing = target == source ? source.Rotation : Utils.DirToRotation(target.Position - source.Position, true);
        var position = (myRelativeToSource ? source : target).Position + Space.Rotate(facing, myOffset);
        // A wall in between pulls the position back to the hit point: with an offset 5 long and a
        // wall at 3, it ends up at 3.
        var offset = position - source.Position;
        if (Rays.Cast(new Ray(source.Position, Space.NormalizeOrZero(offset)), offset.Length(), Layers.Mask("Default")) is { } wall)
            position = wall.Point;
        // Runs after the wall check, so the ground is looked up at the shortened position.
        if (myFixToGround) position = Utils.ToGround(position) + new Vector3(0, myGroundHeightFix, 0);
        myTargetPos = position;
        return myTargetObj = new SceneObject($"PositionTarget_{skill.GetSkillID()}")
        {
            Position = position, Rotation = Utils.DirToRotation(position - source.Position, true),
        };
    }

    protected override void WhenDestroyed() => myTargetObj?.Destroy();
}

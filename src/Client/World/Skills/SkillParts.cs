using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Helps a <see cref="SkillScenario"/> on the same object.</summary>
public abstract class SkillPart : Component
{
    public SkillScenario mySkillScenario;

    protected SceneObject? mySource => mySkillScenario.mySource;
    protected IBattleObject? mySourceBattleObject => mySkillScenario.mySourceBattleObject;
    protected SceneObject? mySkillTarget => mySkillScenario.mySkillTarget;
    protected SkillEntity? myEntity => mySkillScenario.mySkillEntity;
}

/// <summary>Knows the second one who takes part in the skill: who is thrown, for example.</summary>
public sealed class SPAssistant : SkillPart
{
    MyGameObject? _myObj;
    bool myObjInited;

    /// <summary>Is looked for once: who comes later is never found.</summary>
    public MyGameObject? myObj
    {
        get
        {
            if (!myObjInited) _myObj = GameObjectManager.Instance?.GetObject(myEntity?.AssistantId ?? 0);
            myObjInited = true;
            return _myObj;
        }
    }
}

/// <summary>Makes a place near the user, in free sight of him, into a target for effects.</summary>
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
        var facing = target == source ? source.Rotation : Utils.DirToRotation(target.Position - source.Position, true);
        var place = (myRelativeToSource ? source : target).Position + Space.Rotate(facing, myOffset);
        var way = place - source.Position;
        if (Rays.Cast(new Ray(source.Position, Space.Normal(way)), way.Length(), Layers.Mask("Default")) is { } wall) place = wall.Point;
        if (myFixToGround) place = Utils.ToGround(place) + new Vector3(0, myGroundHeightFix, 0);
        myTargetPos = place;
        return myTargetObj = new SceneObject($"PositionTarget_{skill.GetSkillID()}")
        {
            Position = place, Rotation = Utils.DirToRotation(place - source.Position, true),
        };
    }

    protected override void WhenDestroyed() => myTargetObj?.Destroy();
}

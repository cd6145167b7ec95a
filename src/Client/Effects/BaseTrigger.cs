using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A part of an effect. An effect is an object of its own: its parts stand on its root beside the <see cref="TriggerInfo"/>. They are told
/// of start, fading and end by the messages "OnTriggerFastForward", "OnTriggerStart", "OnTriggerFadeout" and "OnTriggerEnd".
/// </summary>
public abstract class BaseTrigger : Component
{
    TriggerInfo? info;

    /// <summary>Goes by real time, also while the game stands still.</summary>
    public bool myUseRealTime;

    /// <summary>Is not slowed or hurried with the skill that started the effect.</summary>
    public bool myUseUnScaledTime;

    public TriggerInfo TriggerInfo => info ??= Obj.Get<TriggerInfo>()!;
    public SceneObject mySource => TriggerInfo.mySource;
    public SceneObject? myTarget => TriggerInfo.myTarget;
    public MyCharacter? mySourceCharacter => TriggerInfo.SourceCharacter;
    public MyCharacter? myTargetCharacter => TriggerInfo.TargetCharacter;
    public SceneObject? myParentObject => TriggerInfo.ParentObject;
    public BaseTrigger? myParentTrigger => TriggerInfo.ParentTrigger;
    public Dictionary<string, object>? myParam => TriggerInfo.myParam;

    public SkillScenario? myParentSkill => TriggerInfo.ParentSkill;

    /// <summary>Who uses the skill that the effect belongs to.</summary>
    public SceneObject? myParentAttacker => myParentSkill?.mySource;

    // These are -1 for an effect that belongs to no skill.
    public int myParentId => myParentSkill?.mySkillEntity?.Id ?? -1;
    public int myParentClassID => myParentSkill?.mySkillEntity?.Info.ClassId ?? -1;

    protected SkillEntity? Skill => myParentSkill?.mySkillEntity;

    /// <summary>The skill if it is the shot of a gun, whose reach, speed and size differ from weapon to weapon.</summary>
    protected SkillEntity? Shot => Skill is { SkillInfo.SkillType: SkillType.Gun } shot ? shot : null;

    public float SpeedScale => myUseRealTime || myUseUnScaledTime ? 1 : TriggerInfo.SpeedScale;
    public float DeltaTime => (myUseRealTime ? Time.UnscaledDelta : Time.Delta) * SpeedScale;
    public float CurTime => (float)(myUseRealTime ? Time.RealSeconds : Time.Seconds);

    public void EndAndDestroy() => TriggerInfo.EndAndDestroy();

    /// <summary>Starts another effect for the same ones.</summary>
    protected SceneObject? StartChildEffect(SceneObject? effect, float fastForwardTime = 0) =>
        TriggerManager.ExecuteTrigger(effect, mySource, myTarget, myParentObject, myParam, this, fastForwardTime);

    /// <summary>Another effect that hid this one is gone.</summary>
    internal void Restart() => WhenStarted();
}

/// <summary>A part that puts the effect in its place.</summary>
public abstract class PositionTrigger : BaseTrigger
{
    public event Action? OnPositionSet;

    /// <summary>Whether the effect is where it belongs.</summary>
    public bool myPositionSet { get; private set; }

    /// <param name="time">When the server saw it there, in milliseconds.</param>
    public virtual void UpdatePos(Vector3 pos, long time) { }

    protected void FirePositionSet()
    {
        myPositionSet = true;
        OnPositionSet?.Invoke();
    }

    /// <summary>Hides what the effect shows as long as somebody can't be seen.</summary>
    protected void FollowVisibility(MyGameObject somebody)
    {
        if (!somebody.Visible) SendVisibility(somebody);
        this.Listen(somebody, nameof(somebody.OnVisibleUpdated), SendVisibility);
    }

    void SendVisibility(MyGameObject somebody) => Obj.Send("OnParentVisible", somebody.Visible);

    /// <summary>A point of an object, as <see cref="TriggerHelper"/> names it, and how it is turned.</summary>
    /// <param name="offset">Seen from the point.</param>
    protected (Vector3 Place, Quaternion Rotation) PointOf(SceneObject? obj, string name, Vector3 offset)
    {
        var (place, rotation) = (Vector3.Zero, Quaternion.Identity);
        var scale = Vector3.One;
        TriggerHelper.GetTransform(this, obj, name, ref place, ref rotation, ref scale);
        return (place + Space.Rotate(rotation, offset * scale), rotation);
    }
}

using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Shows an object while the effect lasts, once the effect has been positioned. The object's particles and animators follow the effect's
/// time, so that a late effect starts partway through.
/// </summary>
public class AttachObjectTrigger : BaseTrigger
{
    List<Particles> particles = [];
    List<Animator>? animators;
    List<SpeedScaledObj>? scaledObjects;
    List<Renderer>? renderers;
    EffectRangeAdjuster? adjuster;
    bool myVisible = true;
    float fastForward;

    /// <summary>A template, or an inactive child of the effect itself.</summary>
    public SceneObject? myObjPrefeb;

    /// <summary>ID of an effect that takes over the object at the end; without one, the object disappears immediately.</summary>
    public int myFadeoutTrigger;

    /// <summary>Starts at the effect's target, with an offset relative to it.</summary>
    public bool myUseTargetTransform;
    public Vector3 myAttachTargetOffset;

    // What the gun's stats scale.
    public bool
        myUseGunDistanceScale, // how far particles fly
        myUseGunBulletSizeScale, // the whole object
        myUseGunBulletWidthScale; // only its width

    public bool
        myParticleScale = true, // particles scale with their parents
        myParticleFadeout = true; // no new particles appear while the effect fades out

    public SceneObject? myObject { get; set; }

    protected virtual SceneObject? GetPrefab() => myObjPrefeb;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive() || GetPrefab() == null) EndAndDestroy();
        else if (Obj.Get<PositionTrigger>() is { myPositionSet: false } positionTrigger) positionTrigger.OnPositionSet += CreateObject;
        else CreateObject();
    }

    // ---- the object

    void CreateObject()
    {
        if (myObject == null) CreateCommonObject();
        if (myObject == null) return;
        if (!myVisible) OnParentVisible(false);
        if (myUseGunDistanceScale && Shot is { } shot) Utils.ScaleParticleDistance(myObject, shot.GunDistanceScale);
        TriggerInfo.OnSpeedScaleChanged += ApplySpeed;
        if (SpeedScale != 1) ApplySpeed(TriggerInfo);
        particles = myObject.FindAllInChildren<Particles>();
        foreach (var system in particles)
        {
            system.Restart();
            system.Advance(fastForward * SpeedScale);
        }
        if (fastForward <= 0) return;
        foreach (var animator in GetAnimators(myObject)) animator.Evaluate(fastForward * SpeedScale);
    }

    protected virtual void CreateCommonObject()
    {
        var template = GetPrefab()!;
        // A child of the effect needs no copy.
        var obj = template.Parent == Obj ? template : template.Copy(Obj);
        myObject = obj;
        (obj.Position, obj.Rotation) = (Obj.Position, Obj.Rotation);
        if (myUseTargetTransform && myTarget is { } target)
            (obj.Position, obj.Rotation) = (target.Position + Space.Rotate(target.Rotation, myAttachTargetOffset), target.Rotation);
        obj.LocalScale = GetShotScale();
        obj.Active = true;
        if (myParticleScale) Utils.ParticleScalePrepare(obj);
        adjuster = obj.FindInChildren<EffectRangeAdjuster>();
    }

    Vector3 GetShotScale()
    {
        if (Shot is not { } shot) return Vector3.One;
        var size = shot.GunBulletSizeScale;
        if (myUseGunBulletSizeScale) return new(size);
        return myUseGunBulletWidthScale ? new(size, size, 1) : Vector3.One;
    }

    List<Animator> GetAnimators(SceneObject obj) => animators ??= obj.FindAllInChildren<Animator>();

    void ApplySpeed(TriggerInfo info)
    {
        if (!myObject.IsAlive()) return;
        foreach (var animator in GetAnimators(myObject)) animator.Speed = SpeedScale;
        foreach (var scaled in scaledObjects ??= myObject.FindAllInChildren<SpeedScaledObj>()) scaled.mySpeedScale = SpeedScale;
    }

    protected override void EachFrame()
    {
        if (!myObject.IsAlive()) return;
        foreach (var system in particles)
            if (system.IsAlive()) system.Advance(DeltaTime);
        if (adjuster == null) return;
        var range = adjuster.myDefRange;
        adjuster.myCurRange = Navigation.Ground?.Raycast(Obj.Position, Obj.Forward, range, uint.MaxValue) ?? range;
    }

    // ---- messages

    public void OnTriggerFastForward(float seconds) => fastForward += seconds;

    public virtual void OnTriggerFadeout(float seconds)
    {
        if (!myObject.IsAlive()) return;
        myObject.Send("OnBreakRender", seconds);
        if (myFadeoutTrigger > 0) TriggerManager.Play(myFadeoutTrigger, myObject);
        myFadeoutTrigger = 0;
        if (!myParticleFadeout) return;
        foreach (var system in myObject.FindAllInChildren<Particles>()) system.Emits = false;
    }

    public void OnTriggerEnd()
    {
        TriggerInfo.OnSpeedScaleChanged -= ApplySpeed;
        if (myObject.IsAlive()) RemoveObject(myObject);
        myObject = null;
    }

    void RemoveObject(SceneObject obj)
    {
        if (myFadeoutTrigger < 1)
        {
            obj.Destroy();
            return;
        }
        obj.SetParent(null, keepWorld: true);
        TriggerManager.Play(myFadeoutTrigger, obj);
    }

    public void OnParentVisible(bool visible)
    {
        myVisible = visible;
        if (!myObject.IsAlive()) return;
        foreach (var renderer in renderers ??= Obj.FindAllInChildren<Renderer>()) renderer.Enabled = visible;
    }
}

using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A weapon that lies on the ground or is held, put away, aimed or thrown. Everything that happens to it is an action of its own agent.
/// While no action is running, the weapon lies on the ground and shows that it can be picked up.
/// </summary>
public abstract partial class Weapon : HideableObject, IActionAgentObject, IBattleObject, IAnimatorObject, IGrassIdleObject
{
    Routine? myScaleCoro;
    SceneObject? myFlyPartSlot, myPickTrigger;

    /// <summary>The original transform of the part that can fly off.</summary>
    Vector3 myFlyPartPos, myFlyPartScale;
    Quaternion myFlyPartRot;

    public ActionAgent myActionAgent;
    public Animator? myAnimator;

    /// <summary>The number of the posture of the character that holds the weapon.</summary>
    public int myWeaponAnimIndex;

    /// <summary>The suffix of that character's animation states.</summary>
    public string myAnimationPostfix = "";

    // These have no effect, but templates may set them.
    public bool myAdditionDamage, myShowTip = true;

    /// <summary>A parameter of the weapon's animator that is true while the weapon is in a hand.</summary>
    public string myArmAimPara = "";

    /// <summary>Whether the weapon is animated while its holder runs.</summary>
    public bool myRunAnim;

    /// <summary>Other objects that are hidden with the weapon.</summary>
    public List<SceneObject> myParticles = [];

    /// <summary>The bone that holds the weapon.</summary>
    public string myPickBone = "Weapon_R";

    /// <summary>The position and rotation of the weapon relative to the bone.</summary>
    public Vector3 myPickPosition, myPickRotation;

    // How the weapon floats at the place where it spawns.
    public Vector3 mySpawnScale = Vector3.One, mySpawnRotationSpeed = new(0, 60, 0), mySpawnFloatOffset = new(0, 0.1f, 0);

    public Trail? myTrail;
    public bool myUseDefDestroyEffect = true, myPutdownOnDestroy;
    public SceneObject? myDestroyEffectPrefab;

    /// <summary>Seconds of the destruction effect that are skipped if the weapon is destroyed in flight.</summary>
    public float myDestroyFastForwardWhenFly;

    /// <summary>The part that flies off. It holds a caught toy at <see cref="myCatchSlot"/>.</summary>
    public SceneObject? myFlyPart, myCatchSlot;

    public bool myUseGlobalGrassEffect = true, myUseGlobalIdleEffect = true;
    public SceneObject? myGrassIdleEffect, myIdleEffect, mySpawnTrigger, myPickTriggerPrefab;

    /// <summary>Whether the holder can run in one direction and aim in another.</summary>
    public bool myMultiJoystick;

    /// <summary>Seconds that the weapon takes to grow or shrink to a new size.</summary>
    public float myScaleTime = 0.5f;

    public event Action<IBattleObject>? OnHpUpdated;
    public event Action<Weapon, float>? OnCd;
    public event Action? SkillStartEvent, SkillEndEvent, WeaponArmedEvent;

    /// <summary>The character that holds the weapon or has put it away.</summary>
    public MyCharacter? myOwner { get; set; }

    public float myScale { get; protected set; }
    public bool IsArmed { get; private set; }
    public WeaponEntity? myWeaponEntity => myEntity as WeaponEntity;

    // ---- lifecycle

    /// <summary>The weapon disappears quickly, because a separate effect shows its destruction.</summary>
    protected Weapon() => myDestroyDelay = 0.05f;

    protected override void WhenCreated()
    {
        if (myFlyPart == null) return;
        myFlyPartSlot = myFlyPart.Parent;
        myFlyPartPos = myFlyPart.LocalPosition;
        myFlyPartRot = myFlyPart.LocalRotation;
        myFlyPartScale = myFlyPart.LocalScale;
    }

    public override void DoStart()
    {
        base.DoStart();
        myScale = 1;
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd += MyActionAgent_OnActionEnd;
        myActionAgent.OnActionStart += MyActionAgent_OnActionStart;
        MyActionAgent_OnActionEnd(Obj, null, false);
        SetGroundBlocked(true);
    }

    public override void DoRemove(bool immediate)
    {
        var timeScale = VanishTimeScale;
        if (!myActionAgent.IsCurrentActionType(MyActionType.Fall)) Vanish(timeScale);
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        RemoveIdleEffect();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
        myActionAgent.OnRemove();
        SetGroundBlocked(false);
        EndPickEffect();
        myDestroyDelay *= timeScale;
        base.DoRemove(immediate);
    }

    /// <summary>Factor for the time that the weapon takes to disappear. A kit can increase it.</summary>
    float VanishTimeScale
    {
        get
        {
            if (myWeaponEntity is not { WeaponInfo.WeaponType: SkillType.KongJuBox } box) return 1;
            return 1 + Formula.Int2Float(box.KitPropDict.GetValueOrDefault(PropType.KongJuBoxDurationScale));
        }
    }

    void Vanish(float timeScale)
    {
        var flight = myActionAgent.GetAction<WeaponFlyAction>();
        var rotation = flight != null ? Space.LookAlong(flight.myDir) : Obj.Rotation;
        if (myPutdownOnDestroy) Drop(Obj.Position, myOwner?.Obj.Rotation ?? rotation);
        var effect = new Dictionary<string, object>
        {
            [EffectParams.FastForwardTime] = flight != null ? MathF.Max(0, myDestroyFastForwardWhenFly) : 0f,
            [EffectParams.SequenceTimeScale] = timeScale,
        };
        if (myUseDefDestroyEffect) TriggerManager.ExecuteTrigger(TriggerManager.Instance?.myWeaponDestroyTrigger, Obj, Obj, param: effect);
        TriggerManager.ExecuteTrigger(myDestroyEffectPrefab, Obj, Obj, param: effect);
    }

    /// <summary>Blocks or frees the area of the ground on which a large weapon stands.</summary>
    void SetGroundBlocked(bool isBlocked)
    {
        if (myWeaponEntity is not { NavMask: not -1 } entity || MeManager.MainGame is not { } game) return;
        var area = 1u << entity.NavMask;
        if (isBlocked) game.NavMask |= area;
        else game.NavMask &= ~area;
    }

    public virtual void Reset() { }

    /// <summary>The position to which the part that flies off returns.</summary>
    public Vector3 FlyPartHome => myFlyPartSlot is { } slot ? slot.ToWorld(myFlyPartPos) : Obj.Position;

    /// <summary>Reattaches the part that has flown off.</summary>
    public void ResetFlyPart()
    {
        if (myFlyPart == null) return;
        myFlyPart.Parent = myFlyPartSlot;
        myFlyPart.LocalPosition = myFlyPartPos;
        myFlyPart.LocalRotation = myFlyPartRot;
        myFlyPart.LocalScale = myFlyPartScale;
    }

    protected override void OnVisibilityChanged()
    {
        foreach (var particles in myParticles) particles.Active = Visible;
    }

    // ---- position

    public Vector3 GetServerPos() => (myOwner?.Obj ?? Obj).Position;
    public Quaternion GetServerRot() => (myOwner?.Obj ?? Obj).Rotation;

    public Vector3 GetPartPos() => myActionAgent.GetAction<IWeaponPartPosAction>()?.GetPartPos()
        ?? GetServerPos() + Space.Rotate(GetServerRot(), myWeaponEntity!.WeaponInfo.PartOffset) * Obj.WorldScale.X;

    public Quaternion GetPartRot() => myActionAgent.GetAction<IWeaponPartPosAction>()?.GetPartRot()
        ?? GetServerRot() * Space.Rotation(myWeaponEntity!.WeaponInfo.PartRot);

    /// <summary>Puts the weapon on the ground.</summary>
    public void Drop(Vector3 pos, Quaternion rot)
    {
        var info = myWeaponEntity!.WeaponInfo;
        Obj.Position = Utils.ToGround(pos) + Space.Rotate(rot, info.GroundOffset) * myWeaponEntity.Scale;
        Obj.Rotation = Space.NormalizeOrIdentity(rot) * Space.Rotation(info.GroundRotation);
    }

    /// <summary>Also puts a weapon without an owner on the ground.</summary>
    public override void RefreshActions(ActionHandler? handler)
    {
        base.RefreshActions(handler);
        if (myOwner == null && myActionAgent.IsCurrentIdle) Drop(Obj.Position, Obj.Rotation);
    }

    public void Break(int value) => myWeaponEntity!.Quality -= value;

    // ---- size

    public override void SetScale(float scale) => Obj.LocalScale = new(scale);

    /// <summary>
    /// Applies the size that the weapon has in its owner's hand. The weapon is a child of its owner, so the owner's own size is divided
    /// out.
    /// </summary>
    public virtual void UpdateScale(bool force, bool immediate)
    {
        if (myOwner is not { } owner || myWeaponEntity is not { } entity) return;
        var target = entity.Scale / owner.GetScale();
        if (!force && !IsScaling && Utils.Vector3Equal(Obj.LocalScale, new(target))) return;
        if (!immediate && Obj.ActiveInTree)
        {
            StartScaling(target, myPickPosition * target);
            return;
        }
        myScaleCoro?.Stop();
        (Obj.LocalScale, Obj.LocalPosition) = (new(target), myPickPosition * target);
    }

    /// <summary>Temporarily shows the weapon at another scale, and returns its new local scale.</summary>
    public float UpdateScaleFake(float scale)
    {
        var result = GetKitScale(myOwner!) * scale;
        (Obj.LocalScale, Obj.LocalPosition) = (new(result), myPickPosition * result);
        return result;
    }

    /// <summary>Applies the size of the entity immediately.</summary>
    public void RefreshScale()
    {
        myScaleCoro?.Stop();
        Obj.LocalScale = new(myWeaponEntity!.Scale / (myOwner?.GetScale() ?? 1));
    }

    protected float GetKitScale(MyCharacter owner)
    {
        var props = Formula.MergeKitProp(owner.myCharacterEntity!.PropDict, myWeaponEntity!.KitPropDict);
        return Formula.WEAPON_SCALE(props, myWeaponEntity.WeaponInfo.WeaponType);
    }

    /// <summary>Whether the size is changing at the moment, possibly towards an outdated value.</summary>
    protected bool IsScaling => myScaleCoro is { IsRunning: true };

    /// <summary>Changes the local scale and position smoothly.</summary>
    protected void StartScaling(float scale, Vector3 pos)
    {
        myScaleCoro?.Stop();
        myScaleCoro = Run(SmoothSetScale(Obj.LocalScale.X, scale, Obj.LocalPosition, pos));
    }

    IEnumerator SmoothSetScale(float fromScale, float toScale, Vector3 fromPos, Vector3 toPos)
    {
        var start = Time.Seconds - Time.Delta;
        for (var progress = 0f; progress < 1; progress = (float)(Time.Seconds - start) / myScaleTime)
        {
            var eased = MathUtils.SmoothPercent(progress, 1);
            (Obj.LocalScale, Obj.LocalPosition) = (new(float.Lerp(fromScale, toScale, eased)), Vector3.Lerp(fromPos, toPos, eased));
            yield return null;
        }
        (Obj.LocalScale, Obj.LocalPosition) = (new(toScale), toPos);
    }

    // ---- animation

    public void PlayAnimation(string anim, float transitionDuration) => myAnimator?.CrossFadeNormalized(anim, transitionDuration);
    public void AnimatorSetBool(string param, bool value) => myAnimator?.SetBool(param, value);

    public void CrossFade(string anim, float transitionDuration, float fastForwardTime)
    {
        if (GetAnimationPostfix() is { Length: > 0 } postfix) anim += "_" + postfix;
        myAnimator?.CrossFade(anim, transitionDuration);
    }

    public virtual string? GetAnimationPostfix() => null;
    public Animator? GetAnimator() => myAnimator;

    // ---- damage, which only some types of weapons can take

    public ActionAgent GetActionAgent() => myActionAgent;
    public MyGameObject GetObject() => this;
    public virtual int GetFaction() => Const.WEAPON_FACTION;
    public virtual int GetHp() => 100;
    public virtual void SetHp(int hp) { }
    public virtual Dictionary<PropType, int>? GetBattlePropDict() => null;
    public virtual SceneObject? HpSliderPrefab() => null;
    public virtual SceneObject? GetDamageTrigger() => null;
    public virtual void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation) { }

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList) myActionAgent.DoAction(action);
    }

    protected void FireHpUpdated() => OnHpUpdated?.Invoke(this);
}

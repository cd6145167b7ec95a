using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A weapon: it lies about, is held, put away, aimed, thrown. What happens to it are actions of its own agent; as long as none runs it
/// lies there and shows that it can be taken.
/// </summary>
public abstract partial class Weapon : HideableObject, IActionAgentObject, IBattleObject, IAnimatorObject, IGrassIdleObject
{
    Routine? myScaleCoro;
    SceneObject? myFlyPartSlot, myPickTrigger;

    /// <summary>How the part sits that flies off, while it does.</summary>
    Vector3 myFlyPartPos, myFlyPartScale;
    Quaternion myFlyPartRot;

    public ActionAgent myActionAgent;
    public Animator? myAnimator;

    /// <summary>How its holder holds himself.</summary>
    public int myWeaponAnimIndex;
    public string myAnimationPostfix = "";

    /// <summary>A switch of the weapon's animator that is on while it is in a hand.</summary>
    public string myArmAimPara = "";

    /// <summary>Whether it moves while its holder runs.</summary>
    public bool myRunAnim;

    /// <summary>What is hidden with the weapon, too.</summary>
    public List<SceneObject> myParticles = [];

    /// <summary>Where in the hand it is held.</summary>
    public string myPickBone = "Weapon_R";
    public Vector3 myPickPosition, myPickRotation;

    // How it floats over the place where it appears.
    public Vector3 mySpawnScale = Vector3.One, mySpawnRotationSpeed = new(0, 60, 0), mySpawnFloatOffset = new(0, 0.1f, 0);

    public Trail? myTrail;
    public bool myUseDefDestroyEffect = true, myPutdownOnDestroy;
    public SceneObject? myDestroyEffectPrefab;

    /// <summary>Seconds of its end that are left out when it vanishes in flight.</summary>
    public float myDestroyFastForwardWhenFly;

    /// <summary>The part that flies off, and where it holds a toy that it has caught.</summary>
    public SceneObject? myFlyPart, myCatchSlot;

    public bool myUseGlobalGrassEffect = true, myUseGlobalIdleEffect = true;
    public SceneObject? myGrassIdleEffect, myIdleEffect, mySpawnTrigger, myPickTriggerPrefab;

    /// <summary>Whether its holder can run one way and aim another.</summary>
    public bool myMultiJoystick;

    /// <summary>Seconds in which it grows or shrinks.</summary>
    public float myScaleTime = 0.5f;

    public event Action<IBattleObject>? OnHpUpdated;
    public event Action<Weapon, float>? OnCd;
    public event Action? SkillStartEvent, SkillEndEvent, WeaponArmedEvent;

    /// <summary>Who holds it or has put it away.</summary>
    public MyCharacter? myOwner { get; set; }

    public float myScale { get; protected set; }
    public bool IsArmed { get; private set; }
    public WeaponEntity? myWeaponEntity => myEntity as WeaponEntity;

    // ---- life

    /// <summary>Its end is an effect of its own.</summary>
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
        var slowness = VanishTimeScale;
        if (!myActionAgent.IsCurrentActionType(MyActionType.Fall)) Vanish(slowness);
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        RemoveIdleEffect();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
        myActionAgent.OnRemove();
        SetGroundBlocked(false);
        EndPickEffect();
        myDestroyDelay *= slowness;
        base.DoRemove(immediate);
    }

    /// <summary>How many times as long it takes to vanish.</summary>
    float VanishTimeScale
    {
        get
        {
            if (myWeaponEntity is not { WeaponInfo.WeaponType: SkillType.KongJuBox } box) return 1;
            return 1 + Formula.Int2Float(box.KitPropDict.GetValueOrDefault(PropType.KongJuBoxDurationScale));
        }
    }

    void Vanish(float slowness)
    {
        var flight = myActionAgent.GetAction<WeaponFlyAction>();
        var look = flight != null ? Space.LookAlong(flight.myDir) : Obj.Rotation;
        if (myPutdownOnDestroy) Drop(Obj.Position, myOwner?.Obj.Rotation ?? look);
        var effect = new Dictionary<string, object>
        {
            [EffectParams.FastForwardTime] = flight != null ? MathF.Max(0, myDestroyFastForwardWhenFly) : 0f,
            [EffectParams.SequenceTimeScale] = slowness,
        };
        if (myUseDefDestroyEffect) TriggerManager.ExecuteTrigger(TriggerManager.Instance?.myWeaponDestroyTrigger, Obj, Obj, param: effect);
        TriggerManager.ExecuteTrigger(myDestroyEffectPrefab, Obj, Obj, param: effect);
    }

    /// <summary>A large weapon may close the ground that it stands on.</summary>
    void SetGroundBlocked(bool closed)
    {
        if (myWeaponEntity is not { NavMask: not -1 } entity || MeManager.MainGame is not { } game) return;
        var area = 1u << entity.NavMask;
        if (closed) game.NavMask |= area;
        else game.NavMask &= ~area;
    }

    public virtual void Reset() { }

    /// <summary>Where the part belongs that flies off.</summary>
    public Vector3 FlyPartHome => myFlyPartSlot is { } slot ? slot.ToWorld(myFlyPartPos) : Obj.Position;

    /// <summary>Puts the part back that has flown off.</summary>
    public void ResetFlyPart()
    {
        if (myFlyPart == null) return;
        myFlyPart.Parent = myFlyPartSlot;
        myFlyPart.LocalPosition = myFlyPartPos;
        myFlyPart.LocalRotation = myFlyPartRot;
        myFlyPart.LocalScale = myFlyPartScale;
    }

    protected override void ShowRest()
    {
        foreach (var particles in myParticles) particles.Active = Visible;
    }

    // ---- place

    public Vector3 GetServerPos() => (myOwner?.Obj ?? Obj).Position;
    public Quaternion GetServerRot() => (myOwner?.Obj ?? Obj).Rotation;

    public Vector3 GetPartPos() => myActionAgent.GetAction<IWeaponPartPosAction>()?.GetPartPos()
        ?? GetServerPos() + Space.Rotate(GetServerRot(), myWeaponEntity!.WeaponInfo.PartOffset) * Obj.WorldScale.X;

    public Quaternion GetPartRot() => myActionAgent.GetAction<IWeaponPartPosAction>()?.GetPartRot()
        ?? GetServerRot() * Space.Rotation(myWeaponEntity!.WeaponInfo.PartRot);

    /// <summary>Lays the weapon on the ground.</summary>
    public void Drop(Vector3 pos, Quaternion rot)
    {
        var info = myWeaponEntity!.WeaponInfo;
        Obj.Position = Utils.ToGround(pos) + Space.Rotate(rot, info.GroundOffset) * myWeaponEntity.Scale;
        Obj.Rotation = Space.NormalizeOrIdentity(rot) * Space.Rotation(info.GroundRotation);
    }

    /// <summary>A weapon that nobody has lies on the ground.</summary>
    public override void RefreshActions(ActionHandler? handler)
    {
        base.RefreshActions(handler);
        if (myOwner == null && myActionAgent.IsCurrentIdle) Drop(Obj.Position, Obj.Rotation);
    }

    public void Break(int value) => myWeaponEntity!.Quality -= value;

    // ---- size

    public override void SetScale(float scale) => Obj.LocalScale = new(scale);

    /// <summary>
    /// Shows the size that it has in this hand. It hangs on its holder, so that his own size is taken out.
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

    /// <summary>Shows the weapon in another size for a while.</summary>
    public float UpdateScaleFake(float scale)
    {
        var result = KitScale(myOwner!) * scale;
        (Obj.LocalScale, Obj.LocalPosition) = (new(result), myPickPosition * result);
        return result;
    }

    /// <summary>Shows the size that the entity has.</summary>
    public void RefreshScale()
    {
        myScaleCoro?.Stop();
        Obj.LocalScale = new(myWeaponEntity!.Scale / (myOwner?.GetScale() ?? 1));
    }

    protected float KitScale(MyCharacter owner)
    {
        var props = Formula.MergeKitProp(owner.myCharacterEntity!.PropDict, myWeaponEntity!.KitPropDict);
        return Formula.WEAPON_SCALE(props, myWeaponEntity.WeaponInfo.WeaponType);
    }

    /// <summary>Whether it is on the way to a size, which may be an outdated one.</summary>
    protected bool IsScaling => myScaleCoro is { IsRunning: true };

    /// <summary>Takes another size and place, seen from what it hangs on, little by little.</summary>
    protected void StartScaling(float scale, Vector3 pos)
    {
        myScaleCoro?.Stop();
        myScaleCoro = Run(SmoothSetScale(Obj.LocalScale.X, scale, Obj.LocalPosition, pos));
    }

    IEnumerator SmoothSetScale(float fromScale, float toScale, Vector3 fromPos, Vector3 toPos)
    {
        var start = Time.Seconds - Time.Delta;
        for (var share = 0f; share < 1; share = (float)(Time.Seconds - start) / myScaleTime)
        {
            var eased = MathUtils.SmoothPercent(share, 1);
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

    // ---- hits: only some kinds can be hit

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

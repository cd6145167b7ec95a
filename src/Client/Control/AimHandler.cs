using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Aims a long-range weapon: the player moves a target point over the ground, which the camera follows, and shoots there. Two rings show
/// the minimum and maximum range. The point can leave them, but the attack button only works up to the outer one. The component belongs to
/// the aiming buttons, so aiming ends when they are hidden.
/// </summary>
public sealed class AimHandler : Component
{
    /// <summary>The rings keep this distance from the limits that the server allows.</summary>
    const float Margin = 0.02f;

    readonly Dictionary<MyGameObject, SceneObject> myEffectTargetDict = [];
    WeaponAim? myWeapon;
    SceneObject? myEffectRangeNear, myEffectRangeFar;
    Vector3 myDir;
    float myMinRange, myMaxRange;
    bool myOutOfRange;

    /// <summary>The target point. It is moved out of the interface into the world.</summary>
    public SceneObject myAimCenter;
    public SceneObject? myEffectRangeNearPrefab, myEffectRangeFarPrefab, myEffectTargetPrefab;
    public Vector3 myEffectRangeOffset;
    public DownUpButton? myAimBtnAttack, myAimBtnExit;
    public AimCdImage myAimCdImage;

    /// <summary>Plays when the character is hurt.</summary>
    public Animator? myDamageAnimator;
    public string myDamageAnimation = "damage";

    /// <summary>Shown while the target point is beyond the maximum range.</summary>
    public SceneObject myOutOfRangeEffect;

    /// <summary>Plays when the attack button is released while the target point is beyond the maximum range.</summary>
    public Animator? myOutOfRangeAnimator;
    public string myOutOfRangeAnimation = "outofrange";

    public event Action<PointerEvent>? OnAimBtnAttackDown, OnAimBtnAttackUp, OnAimExitUp;

    static MyCharacter Me => MeManager.MainCharacter!;

    protected override void WhenCreated()
    {
        if (myAimBtnAttack != null)
        {
            myAimBtnAttack.OnDown += AttackDown;
            myAimBtnAttack.OnUp += AttackUp;
        }
        myAimBtnExit?.OnUp += pointer => OnAimExitUp?.Invoke(pointer);
        myAimCenter.SetParent(null, keepWorld: false);
        myAimCenter.LocalScale = Vector3.One;
        myAimCenter.Active = false;
    }

    public void Init(WeaponAim weapon)
    {
        myWeapon = weapon;
        myAimCenter.Active = true;
        myAimCdImage.Init(weapon);
        var entity = weapon.myWeaponAimEntity!;
        this.Listen(entity, nameof(entity.OnScaleUpdate), Rescaled);
        SetRange();
        if (MyControlManager.Instance is { } control)
        {
            // If the player is running when aiming begins, the point keeps moving in that direction.
            myDir = control.myMoveDir;
            this.Listen(control, nameof(control.OnMove), (Vector3 dir) => { myDir = dir; });
        }
        myAimCenter.Position = Me.Obj.Position + Space.ToDirection(Me.myMoveAgent.GetCharacterRotation()) * myMinRange;
        (weapon.myStartPos, weapon.myAimPos) = (Me.Obj.Position, myAimCenter.Position);
        FocusCamera(weapon.myCameraDistScale);
        myEffectRangeNear = myEffectRangeNearPrefab?.Copy();
        myEffectRangeFar = myEffectRangeFarPrefab?.Copy();
        ShowRings();
        this.Listen(Me, nameof(MyCharacter.OnDamage), Damaged);
        if (myEffectTargetPrefab != null) this.Listen(Me.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        ShowOutOfRange(false);
    }

    /// <summary>Makes the camera follow the target point, from a multiple of its usual distance.</summary>
    void FocusCamera(float distanceScale)
    {
        if (FollowCameraController.Instance is not { } camera) return;
        var setting = camera.mySetting.Clone();
        setting.dist *= distanceScale;
        camera.Observe(myAimCenter, setting);
    }

    /// <summary>The marks of shots in flight stay until they have landed.</summary>
    protected override void WhenDisabled()
    {
        this.StopListening();
        FollowCameraController.Instance?.StopObserve();
        if (myAimCenter.IsAlive()) myAimCenter.Active = false;
        if (myEffectRangeNear.IsAlive()) myEffectRangeNear.Destroy();
        if (myEffectRangeFar.IsAlive()) myEffectRangeFar.Destroy();
        (myEffectRangeNear, myEffectRangeFar) = (null, null);
        myDir = Vector3.Zero;
        myWeapon = null;
    }

    protected override void WhenDestroyed()
    {
        if (myAimCenter.IsAlive()) myAimCenter.Destroy();
    }

    // ---- aiming

    protected override void LateFrame()
    {
        if (!myWeapon.IsAlive() || myDir == Vector3.Zero) return;
        myAimCenter.Position += myDir * Time.Delta * myWeapon.myAimSpeed;
        myWeapon.myStartPos = Me.Obj.Position;
        var offset = myAimCenter.Position - myWeapon.myStartPos;
        var length = offset.Length();
        if (length < myMinRange) offset = length < Const.Epsilon ? Space.Forward * myMinRange : offset * (myMinRange / length);
        myWeapon.myAimPos = myWeapon.myStartPos + offset;
        ShowOutOfRange(length > myMaxRange);
        ShowRings();
    }

    void ShowOutOfRange(bool isTooFar) => myOutOfRangeEffect.Active = myOutOfRange = isTooFar;

    void SetRange()
    {
        var (min, max) = CombatStats.GetAimRange(myWeapon!.myWeaponAimEntity!, myWeapon.myOwner!.myCharacterEntity!);
        (myMinRange, myMaxRange) = (min + Margin, max - Margin);
    }

    /// <summary>Updates the range, which grows with the toy. The target point is only adjusted if the player isn't moving it.</summary>
    void Rescaled()
    {
        SetRange();
        myWeapon!.myStartPos = Me.Obj.Position;
        if (myDir == Vector3.Zero)
        {
            var offset = myAimCenter.Position - myWeapon.myStartPos;
            var dir = offset.Length() < Const.Epsilon ? Space.Forward : Space.NormalizeOrZero(offset);
            var length = Math.Clamp(offset.Length(), myMinRange, MathF.Max(myMinRange, myMaxRange));
            myAimCenter.Position = myWeapon.myStartPos + dir * length;
            myWeapon.myAimPos = myAimCenter.Position;
            ShowOutOfRange(false);
        }
        ShowRings();
    }

    void ShowRings()
    {
        PlaceRing(myEffectRangeNear, Me.Obj.Position + myEffectRangeOffset, myMinRange);
        PlaceRing(myEffectRangeFar, Me.Obj.Position, myMaxRange);

        static void PlaceRing(SceneObject? ring, Vector3 centre, float radius)
        {
            if (!ring.IsAlive()) return;
            ring.Position = centre;
            ring.LocalScale = new(radius);
        }
    }

    // ---- shooting

    void AttackDown(PointerEvent pointer)
    {
        if (!myOutOfRange) OnAimBtnAttackDown?.Invoke(pointer);
    }

    void AttackUp(PointerEvent pointer)
    {
        if (!myOutOfRange) OnAimBtnAttackUp?.Invoke(pointer);
        else myOutOfRangeAnimator?.Play(myOutOfRangeAnimation);
    }

    void Damaged(MyCharacter character, IBattleObject? attacker, int hp) => myDamageAnimator?.CrossFade(myDamageAnimation, 0.15f);

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action is not SkillAction { myEntity: SkillActionEntity actionEntity } skill) return;
        if (skill.GetSkillID() != myWeapon?.myWeaponAimEntity?.AimInfo.AimSkillId) return;
        if (MeManager.MainGame?.Find<SkillEntity>(actionEntity.SkillId) is not { } shot) return;
        if (GameObjectManager.Instance!.GetObject(actionEntity.SkillId) is not { } projectile) return;
        myEffectTargetDict[projectile] = myEffectTargetPrefab!.Copy(null, copy => copy.LocalPosition = shot.TargetPos);
        projectile.OnRemove += Landed;
    }

    void Landed(MyGameObject projectile)
    {
        projectile.OnRemove -= Landed;
        if (myEffectTargetDict.Remove(projectile, out var mark) && mark.IsAlive()) mark.Destroy();
    }
}

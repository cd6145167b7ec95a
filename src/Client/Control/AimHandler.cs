using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Aims a weapon far: the player moves a point over the floor, which the camera follows, and shoots there. Two rings show how near and how
/// far he can, and the point goes no farther. It stands in the group of buttons that shows only meanwhile, so that its end ends with them.
/// </summary>
public sealed class AimHandler : Component
{
    /// <summary>The rings lie this much within what the server allows.</summary>
    const float Margin = 0.02f;

    readonly Dictionary<MyGameObject, SceneObject> myEffectTargetDict = [];
    WeaponAim? myWeapon;
    SceneObject? myEffectRangeNear, myEffectRangeFar;
    Vector3 myDir;
    float myMinRange, myMaxRange;
    bool myOutOfRange;

    /// <summary>The point that is aimed at. It leaves the interface and stands in the world.</summary>
    public SceneObject myAimCenter;
    public SceneObject? myEffectRangeNearPrefab, myEffectRangeFarPrefab, myEffectTargetPrefab;
    public Vector3 myEffectRangeOffset;
    public DownUpButton? myAimBtnAttack, myAimBtnExit;
    public AimCdImage myAimCdImage;

    /// <summary>Flinches when the character is hurt.</summary>
    public Animator? myDamageAnimator;
    public string myDamageAnimation = "damage";

    /// <summary>Shown while the player wants to aim farther than he can; the animator says so once more when he begins to.</summary>
    public SceneObject myOutOfRangeEffect;
    public Animator? myOutOfRangeAnimator;
    public string myOutOfRangeAnimation = "outofrange";

    public event Action<PointerEvent>? OnAimBtnAttackDown, OnAimBtnAttackUp, OnAimExitUp;

    static MyCharacter Me => MeManager.MainCharacter!;

    protected override void WhenCreated()
    {
        if (myAimBtnAttack != null)
        {
            myAimBtnAttack.OnDown += pointer => OnAimBtnAttackDown?.Invoke(pointer);
            myAimBtnAttack.OnUp += pointer => OnAimBtnAttackUp?.Invoke(pointer);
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
            // Whoever runs while he raises it aims on in that direction.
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

    /// <summary>Lets the camera follow the point, from so many times its usual distance.</summary>
    void FocusCamera(float distance)
    {
        if (FollowCameraController.Instance is not { } camera) return;
        var setting = camera.mySetting.Clone();
        setting.dist *= distance;
        camera.Observe(myAimCenter, setting);
    }

    /// <summary>The marks of what has been shot stay until that has landed.</summary>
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
        myWeapon.myStartPos = Me.Obj.Position;
        var way = myAimCenter.Position + myDir * Time.Delta * myWeapon.myAimSpeed - myWeapon.myStartPos;
        var length = way.Length();
        var isTooFar = length > myMaxRange;
        if (isTooFar) way *= myMaxRange / length;
        myAimCenter.Position = myWeapon.myStartPos + way;
        if (length < myMinRange) way = length < Const.Epsilon ? Space.Forward * myMinRange : way * (myMinRange / length);
        myWeapon.myAimPos = myWeapon.myStartPos + way;
        ShowOutOfRange(isTooFar);
        ShowRings();
    }

    void ShowOutOfRange(bool isTooFar)
    {
        var begins = isTooFar && !myOutOfRange;
        myOutOfRange = isTooFar;
        myOutOfRangeEffect.Active = isTooFar;
        if (begins) myOutOfRangeAnimator?.Play(myOutOfRangeAnimation);
    }

    void SetRange()
    {
        var (least, most) = CombatStats.GetAimRange(myWeapon!.myWeaponAimEntity!, myWeapon.myOwner!.myCharacterEntity!);
        (myMinRange, myMaxRange) = (least + Margin, most - Margin);
    }

    /// <summary>A toy that grows while it aims reaches farther. A point that the player moves stays where it is.</summary>
    void Rescaled()
    {
        SetRange();
        myWeapon!.myStartPos = Me.Obj.Position;
        if (myDir == Vector3.Zero)
        {
            var way = myAimCenter.Position - myWeapon.myStartPos;
            var dir = way.Length() < Const.Epsilon ? Space.Forward : Space.Normal(way);
            var length = Math.Clamp(way.Length(), myMinRange, MathF.Max(myMinRange, myMaxRange));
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

        static void PlaceRing(SceneObject? ring, Vector3 middle, float radius)
        {
            if (!ring.IsAlive()) return;
            ring.Position = middle;
            ring.LocalScale = new(radius);
        }
    }

    // ---- shooting

    void Damaged(MyCharacter character, IBattleObject? attacker, int hp) => myDamageAnimator?.CrossFade(myDamageAnimation, 0.15f);

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action is not SkillAction { myEntity: SkillActionEntity record } skill) return;
        if (skill.GetSkillID() != myWeapon?.myWeaponAimEntity?.AimInfo.AimSkillId) return;
        if (MeManager.MainGame?.Find<SkillEntity>(record.SkillId) is not { } shot) return;
        if (GameObjectManager.Instance!.GetObject(record.SkillId) is not { } flying) return;
        myEffectTargetDict[flying] = myEffectTargetPrefab!.Copy(null, copy => copy.LocalPosition = shot.TargetPos);
        flying.OnRemove += Landed;
    }

    void Landed(MyGameObject flying)
    {
        flying.OnRemove -= Landed;
        if (myEffectTargetDict.Remove(flying, out var mark) && mark.IsAlive()) mark.Destroy();
    }
}

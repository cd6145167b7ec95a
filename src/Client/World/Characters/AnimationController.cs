using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Plays the animations of a character for moving and fighting. What the character holds determines its posture, whose name is appended to
/// the names of animation states such as "run" and "throw".
/// </summary>
public sealed class AnimationController : Component
{
    public const float DEF_TRANSITION_TIME = 0.15f;
    public const string REPEAT_ANIM_POSTFIX = " 0";

    /// <summary>
    /// Slightly more than a quarter of all directions each, so that diagonals count as forwards or backwards despite rounding errors.
    /// </summary>
    const float MaxForwardAngle = 45.01f, MinBackwardAngle = 134.99f;

    static readonly string[] runStates = ["run", "run_back", "run_left", "run_right"];

    public MyCharacter myCharacter;
    public Animator myAnimator;

    /// <summary>The animation layer for reactions to damage.</summary>
    public int myAdditionLayer = 2;

    public string[] myForwardDieAnimations = ["dieForward"], myBackDieAnimations = ["dieBack1", "dieBack2", "dieBack3"],
        myLeftDieAnimations = ["dieLeft"], myRightDieAnimations = ["dieRight"], myExplosiveDieAnimations = ["dieExplosive"],
        myDamageAnimations = ["additionDamage", "additionDamage 1", "additionDamage 2", "additionDamage 3"];

    /// <summary>The chance that a character flies off like a rocket when it is knocked out in an ordinary way.</summary>
    public float myExplosiveDieLocalPercent;

    /// <summary>The speed for which the run animation was made, in units per second.</summary>
    public float myStandardRunSpeed = 2;

    public string myWeaponPostfix { get; private set; } = "";

    // ---- posture

    public void SetWeaponPostfix(string postfix, int index)
    {
        myWeaponPostfix = postfix;
        myAnimator.SetInt("weapon", index);
    }

    /// <summary>Selects the posture for what the character carries, hides under, swims in or holds.</summary>
    public void UpdateWeaponPostfix()
    {
        var me = myCharacter;
        if (IsRunning(MyActionType.CatchCharacter)) SetWeaponPostfix(me.myCatchCharacterAnimPostfix, me.myCatchCharacterWeaponIndex);
        else if (IsRunning(MyActionType.Covered)) SetWeaponPostfix(me.myCoveredAnimPostfix, me.myCoveredWeaponIndex);
        else if (IsRunning(MyActionType.InDeepWater)) SetWeaponPostfix(me.mySwimAnimPostfix, me.mySwimWeaponIndex);
        else if (me.myEquipAgent.myWeapon is { } weapon) SetWeaponPostfix(weapon.myAnimationPostfix, weapon.myWeaponAnimIndex);
        else SetWeaponPostfix(me.myAnimationPostfix, me.myWeaponAnimIndex);

        bool IsRunning(MyActionType type) => me.myActionAgent.IsCurrentActionType(type);
    }

    /// <summary>Returns the name of an animation state in the current posture.</summary>
    public string AnimName(string animName)
    {
        var postfix = myWeaponPostfix != "" ? myWeaponPostfix : myCharacter.myEquipAgent.myWeapon?.myAnimationPostfix ?? "";
        return postfix == "" ? animName : GetPosedName(animName, postfix);
    }

    static readonly Dictionary<(string, string), string> posedNames = [];

    /// <summary>Caches the names, because running characters request them constantly.</summary>
    static string GetPosedName(string name, string postfix) =>
        posedNames.TryGetValue((name, postfix), out var cached) ? cached : posedNames[(name, postfix)] = $"{name}_{postfix}";

    /// <summary>Copies the animation parameters from the character's previous body.</summary>
    public void RestoreAnimationState(AnimationController animController, bool resetWeapon)
    {
        foreach (var (name, kind, value) in animController.myAnimator.Parameters)
            if (kind != ParameterKind.Trigger) myAnimator.SetFloat(name, value);
        if (resetWeapon) SetWeaponPostfix(myCharacter.myAnimationPostfix, myCharacter.myWeaponAnimIndex);
        else UpdateWeaponPostfix();
    }

    // ---- playing

    /// <summary>Fades to a state. Does nothing if the state loops and is already playing, or if the layer doesn't contain it.</summary>
    /// <param name="transitionDuration">In seconds; a negative value selects the default.</param>
    /// <param name="fastForwardTime">Seconds to skip at the beginning of the state.</param>
    public void CrossFade(string animName, float transitionDuration, int layer, float fastForwardTime)
    {
        var state = myAnimator.GetCurrentState(layer);
        if (state.Name != animName && myAnimator.IsFading(layer)) state = myAnimator.GetNextState(layer);
        if (state.Name == animName && state.Loops || !myAnimator.HasState(animName, layer)) return;
        myAnimator.CrossFade(animName, transitionDuration < 0 ? DEF_TRANSITION_TIME : transitionDuration, layer, fastForwardTime);
    }

    /// <summary>Returns the second direction relative to the first: 0 is ahead, 1 behind, 2 to the right, 3 to the left.</summary>
    static int GetDir(Vector3 direction, Vector3 other)
    {
        var angle = Space.DeltaAngle(Space.Yaw(direction), Space.Yaw(other));
        return MathF.Abs(angle) switch { <= MaxForwardAngle => 0, >= MinBackwardAngle => 1, _ => angle > 0 ? 2 : 3 };
    }

    public void OnRun(Vector3 moveDir, Vector3 faceDir, float speed)
    {
        if (speed < 0.01f) return;
        var weapon = myCharacter.myEquipAgent.myWeapon;
        var dir = weapon == null || weapon.myMultiJoystick ? GetDir(moveDir, faceDir) : 0;
        if (!myAnimator.GetBool("block_move")) CrossFade(AnimName(runStates[dir]), DEF_TRANSITION_TIME, 0, 0);
        var blend = Math.Clamp(speed / myStandardRunSpeed, 1, 2);
        myAnimator.SetBool("run", true);
        myAnimator.SetInt("turn_dir", dir);
        myAnimator.SetFloat("run_blend", blend);
        if (weapon is not { myRunAnim: true, myAnimator: { } weaponAnimator } || weaponAnimator.GetBool("run")) return;
        weaponAnimator.SetBool("run", true);
        weaponAnimator.SetFloat("run_blend", blend);
        weapon.CrossFade("run", DEF_TRANSITION_TIME, 0);
    }

    /// <summary>Whether the character only stands there, so that no action or effect controls its pose.</summary>
    public bool IsIdle => !myAnimator.IsFading() && myAnimator.GetCurrentState().Name?.StartsWith("idle", StringComparison.Ordinal) == true;

    /// <summary>
    /// Updates the animation of a running character whose posture has changed, for example because it has thrown its weapon.
    /// </summary>
    public void UpdateRunState()
    {
        if (myAnimator.IsFading() || !myAnimator.GetBool("run") || myAnimator.GetBool("block_move")) return;
        var state = myAnimator.GetCurrentState().Name;
        if (state.StartsWith("run", StringComparison.Ordinal) || state.StartsWith("idle", StringComparison.Ordinal))
            CrossFade(AnimName(runStates[myAnimator.GetInt("turn_dir")]), DEF_TRANSITION_TIME, 0, 0);
    }

    public void OnStop()
    {
        myAnimator.SetBool("run", false);
        if (myCharacter.myEquipAgent.myWeapon is { myRunAnim: true } weapon) weapon.AnimatorSetBool("run", false);
    }

    public void OnDamage() => CrossFade(RandomUtils.Pick(myDamageAnimations), 0, myAdditionLayer, 0);

    /// <param name="dir">The direction in which the character is thrown.</param>
    public void OnDie(Vector3 dir, bool isExplosive)
    {
        myAnimator.SetBool("die", true);
        isExplosive |= myExplosiveDieLocalPercent > 0 && RandomUtils.Range(0f, 1f) < myExplosiveDieLocalPercent;
        var (animations, headAngle) = GetDir(myCharacter.Obj.Forward, dir) switch
        {
            0 => (myForwardDieAnimations, 0),
            1 => (myBackDieAnimations, 180),
            2 => (myRightDieAnimations, 90),
            _ => (myLeftDieAnimations, -90),
        };
        CrossFade(RandomUtils.Pick(isExplosive ? myExplosiveDieAnimations : animations), DEF_TRANSITION_TIME, 0, 0);
        TurnFallenBody(headAngle);
    }

    /// <summary>
    /// Turns a fallen character a little if its head points to the top of the screen, because it would appear to be standing.
    /// </summary>
    /// <param name="headAngle">The direction in which the head will lie, in degrees from the character's forward direction.</param>
    void TurnFallenBody(float headAngle)
    {
        const float MinAngle = 25;
        var angle = Space.DeltaAngle(FollowCameraController.Instance?.mySetting.yaw ?? 0, Space.Yaw(myCharacter.Obj.Forward) + headAngle);
        if (MathF.Abs(angle) < MinAngle) myCharacter.Obj.Rotation *= Space.Rotation(0, (angle < 0 ? -MinAngle : MinAngle) - angle, 0);
    }

    public void OnRelive() => myAnimator.SetBool("die", false);
    public void OnThrow(int layer) => CrossFade(AnimName("throw"), 0, layer, 0.1f);
    public void OnCatch() => CrossFade("catch", 0.05f, 1, 0.05f);

    public void OnSwitch()
    {
        if (!myAnimator.GetBool("run")) CrossFade("switch", 0.05f, 0, 0);
    }

    public void OnCatched()
    {
        CrossFade("catched", DEF_TRANSITION_TIME, 0, 0);
        myAnimator.SetBool("catched", true);
    }

    public void OnCatchedEnd() => myAnimator.SetBool("catched", false);
    public void OnCovered() => CrossFade("cover", DEF_TRANSITION_TIME, 0, 0);

    // These have no animation.
    public void OnCoverEnd() { }
    public void OnPick() { }

    public void OnFall()
    {
        CrossFade("fall", DEF_TRANSITION_TIME, 0, 0);
        myAnimator.SetBool("fall", true);
    }

    public void OnFallEnd() => myAnimator.SetBool("fall", false);
    public void OnSwim() => CrossFade("idle_swim", DEF_TRANSITION_TIME, 0, 0);
}

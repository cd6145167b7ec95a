using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves the body of a character as walking and fighting demand. What the hands hold changes how it moves: the posture's name ends the
/// names of states such as "run" and "throw".
/// </summary>
public sealed class AnimationController : Component
{
    public const float DEF_TRANSITION_TIME = 0.15f;
    public const string REPEAT_ANIM_POSTFIX = " 0";

    /// <summary>A quarter of the directions is ahead, a quarter behind. The diagonals belong to these, however they are rounded.</summary>
    const float MaxForwardAngle = 45.01f, MinBackwardAngle = 134.99f;

    static readonly string[] runs = ["run", "run_back", "run_left", "run_right"];

    public MyCharacter myCharacter;
    public Animator myAnimator;

    /// <summary>The layer of the reactions to damage.</summary>
    public int myAdditionLayer = 3;

    public string[] myForwardDieAnimations = ["dieForward"], myBackDieAnimations = ["dieBack1", "dieBack2", "dieBack3"],
        myLeftDieAnimations = ["dieLeft"], myRightDieAnimations = ["dieRight"], myExplosiveDieAnimations = ["dieExplosive"],
        myDamageAnimations = ["additionDamage", "additionDamage 1", "additionDamage 2", "additionDamage 3"];

    /// <summary>The chance that somebody who is simply knocked out flies off like a rocket.</summary>
    public float myExplosiveDieLocalPercent;

    /// <summary>Units a second for which the run is made.</summary>
    public float myStandardRunSpeed = 2;

    public string myWeaponPostfix { get; private set; } = "";

    // ---- posture

    public void SetWeaponPostfix(string postfix, int index)
    {
        myWeaponPostfix = postfix;
        myAnimator.SetInt("weapon", index);
    }

    /// <summary>Holds the body as what it carries, wears, swims in or has in the hand demands.</summary>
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

    /// <summary>The name of a state in the present posture.</summary>
    public string AnimName(string animName)
    {
        var postfix = myWeaponPostfix != "" ? myWeaponPostfix : myCharacter.myEquipAgent.myWeapon?.myAnimationPostfix ?? "";
        return postfix == "" ? animName : GetPosedName(animName, postfix);
    }

    static readonly Dictionary<(string, string), string> posedNames = [];

    /// <summary>Each name is put together once: runs ask for theirs again and again.</summary>
    static string GetPosedName(string name, string postfix) =>
        posedNames.TryGetValue((name, postfix), out var known) ? known : posedNames[(name, postfix)] = $"{name}_{postfix}";

    /// <summary>Goes on as another body of the same character did.</summary>
    public void RestoreAnimationState(AnimationController animController, bool resetWeapon)
    {
        foreach (var (name, kind, value) in animController.myAnimator.Parameters)
            if (kind != ParameterKind.Trigger) myAnimator.SetFloat(name, value);
        if (resetWeapon) SetWeaponPostfix(myCharacter.myAnimationPostfix, myCharacter.myWeaponAnimIndex);
        else UpdateWeaponPostfix();
    }

    // ---- playing

    /// <summary>Fades to a state. One that goes round and round isn't begun again, and one that the layer lacks is passed over.</summary>
    /// <param name="transitionDuration">Seconds; below 0 the usual time.</param>
    /// <param name="fastForwardTime">Seconds of the state that are left out.</param>
    public void CrossFade(string animName, float transitionDuration, int layer, float fastForwardTime)
    {
        var state = myAnimator.Current(layer);
        if (state.Name != animName && myAnimator.IsFading(layer)) state = myAnimator.Next(layer);
        if (state.Name == animName && state.Loops || !myAnimator.HasState(animName, layer)) return;
        myAnimator.CrossFade(animName, transitionDuration < 0 ? DEF_TRANSITION_TIME : transitionDuration, layer, fastForwardTime);
    }

    /// <summary>Where one direction lies, seen along another: 0 ahead, 1 behind, 2 to the right, 3 to the left.</summary>
    static int GetDir(Vector3 direction, Vector3 other)
    {
        var turn = Space.Turn(Space.Yaw(direction), Space.Yaw(other));
        return MathF.Abs(turn) switch { <= MaxForwardAngle => 0, >= MinBackwardAngle => 1, _ => turn > 0 ? 2 : 3 };
    }

    public void OnRun(Vector3 moveDir, Vector3 faceDir, float speed)
    {
        if (speed < 0.01f) return;
        var weapon = myCharacter.myEquipAgent.myWeapon;
        var way = weapon == null || weapon.myMultiJoystick ? GetDir(moveDir, faceDir) : 0;
        if (!myAnimator.GetBool("block_move")) CrossFade(RunState(way), DEF_TRANSITION_TIME, 0, 0);
        var blend = Math.Clamp(speed / myStandardRunSpeed, 1, 2);
        myAnimator.SetBool("run", true);
        myAnimator.SetInt("turn_dir", way);
        myAnimator.SetFloat("run_blend", blend);
        if (weapon is not { myRunAnim: true, myAnimator: { } moving } || moving.GetBool("run")) return;
        moving.SetBool("run", true);
        moving.SetFloat("run_blend", blend);
        weapon.CrossFade("run", DEF_TRANSITION_TIME, 0);
    }

    /// <summary>Some postures know only one way to run.</summary>
    string RunState(int way)
    {
        var state = AnimName(runs[way]);
        return myAnimator.HasState(state) ? state : AnimName(runs[0]);
    }

    /// <summary>Whoever is on the move runs as his hands demand now, not as they did when he set out or before his last throw.</summary>
    public void UpdateRunState()
    {
        if (myAnimator.IsFading() || !myAnimator.GetBool("run") || myAnimator.GetBool("block_move")) return;
        var state = myAnimator.Current().Name;
        if (state.StartsWith("run", StringComparison.Ordinal) || state.StartsWith("idle", StringComparison.Ordinal))
            CrossFade(RunState(myAnimator.GetInt("turn_dir")), DEF_TRANSITION_TIME, 0, 0);
    }

    public void OnStop()
    {
        myAnimator.SetBool("run", false);
        if (myCharacter.myEquipAgent.myWeapon is { myRunAnim: true } weapon) weapon.AnimatorSetBool("run", false);
    }

    public void OnDamage() => CrossFade(RandomUtils.Pick(myDamageAnimations), 0, myAdditionLayer, 0);

    /// <param name="dir">Where to the character is thrown.</param>
    public void OnDie(Vector3 dir, bool isExplosive)
    {
        myAnimator.SetBool("die", true);
        isExplosive |= myExplosiveDieLocalPercent > 0 && RandomUtils.Range(0f, 1f) < myExplosiveDieLocalPercent;
        var (animations, head) = GetDir(myCharacter.Obj.Forward, dir) switch
        {
            0 => (myForwardDieAnimations, 0),
            1 => (myBackDieAnimations, 180),
            2 => (myRightDieAnimations, 90),
            _ => (myLeftDieAnimations, -90),
        };
        CrossFade(RandomUtils.Pick(isExplosive ? myExplosiveDieAnimations : animations), DEF_TRANSITION_TIME, 0, 0);
        TurnFallenBody(head);
    }

    /// <summary>Whoever lies with his head towards the top of the screen looks as if he stood, so he is turned a little.</summary>
    /// <param name="head">Where to his head will lie, seen from where he looks.</param>
    void TurnFallenBody(float head)
    {
        const float Least = 25;
        var off = Space.Turn(FollowCameraController.Instance?.mySetting.yaw ?? 0, Space.Yaw(myCharacter.Obj.Forward) + head);
        if (MathF.Abs(off) < Least) myCharacter.Obj.Rotation *= Space.Rotation(0, (off < 0 ? -Least : Least) - off, 0);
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

    public void OnFall()
    {
        CrossFade("fall", DEF_TRANSITION_TIME, 0, 0);
        myAnimator.SetBool("fall", true);
    }

    public void OnFallEnd() => myAnimator.SetBool("fall", false);
    public void OnSwim() => CrossFade("idle_swim", DEF_TRANSITION_TIME, 0, 0);
}

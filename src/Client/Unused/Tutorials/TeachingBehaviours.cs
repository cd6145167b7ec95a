using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Pauses or resumes the game time. The delays of the tutorial are paused, too.</summary>
public sealed class PauseBehaviour : GuideBehaviourBase
{
    public bool myPause;

    protected override void DoBehaviourImpl() => Time.Scale = myPause ? 0 : 1;
}

/// <summary>
/// Changes the speed of an animator. If that slows it down, it can also switch to another state once a Boolean parameter has become false.
/// </summary>
public sealed class PauseAnimatorBehaviour : GuideBehaviourBase
{
    const float FadeSeconds = 0.15f;

    public string mySourcePath = "", myAnim = "", myAnimParam = "";
    public float myAnimSpeed;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find(mySourcePath) is not { } source) return;
        var animator = source.Get<MyCharacter>()?.myAnimationController.myAnimator
            ?? source.Get<IAnimatorObject>()?.GetAnimator()
            ?? source.Get<Animator>();
        if (animator == null) return;
        animator.Speed = myAnimSpeed;
        if (myAnimSpeed < 1 && myAnimParam != "") Run(Resume(animator));
    }

    IEnumerator Resume(Animator animator)
    {
        while (animator.IsAlive() && animator.GetBool(myAnimParam)) yield return null;
        if (!animator.IsAlive()) yield break;
        animator.CrossFade(myAnim, FadeSeconds);
        animator.SetBool(myAnimParam, true);
        yield return Wait.Seconds(FadeSeconds);
        animator.Speed = myAnimSpeed;
    }
}

/// <summary>Turns the player's character in the direction of a marker or, without a marker, ends its turn.</summary>
public sealed class MeTurnBehaviour : GuideBehaviourBase
{
    public SceneObject? myTarget;

    protected override void DoBehaviourImpl()
    {
        if (myTarget != null) MeManager.Instance.TryTurn(myTarget.Forward);
        else MeManager.Instance.StopTurn();
    }
}

/// <summary>Shows a character moving from one marker to another. Only this client sees it.</summary>
public sealed class CharacterMoveBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject myStart, myTarget;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find<MyCharacter>(myPath) is not { } character) return;
        var movement = myTarget.Position - myStart.Position;
        if (movement == Vector3.Zero) character.SetPosition(myStart.Position);
        else
            character.myMoveAgent.Move(
                false, myStart.Position, character.Obj.Forward, movement.Length(), TimeManager.Instance.GetTime(), -1);
    }
}

/// <summary>Makes this client treat all other characters as monsters from now on.</summary>
public sealed class ClearRobotBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl()
    {
        foreach (var other in MeManager.MainGame?.EntityDict.Values.OfType<CharacterEntity>() ?? [])
            if (other != MeManager.MainCharacterEntity) other.IsRobot = false;
    }
}

/// <summary>Makes the characters of a class available to the tutorial under names that depend on their weapons.</summary>
public sealed class RenameEnemyBehaviour : GuideBehaviourBase
{
    [EntityClass] public int myClassId;

    [EntityClass] public List<int> myWeaponClassId = [];

    /// <summary>The names of the characters, in the order of <see cref="myWeaponClassId"/>.</summary>
    public List<string> myNames = [];

    protected override void DoBehaviourImpl()
    {
        foreach (var obj in GameObjectManager.Instance?.myObjectList.ToArray() ?? [])
        {
            if (obj.myClassId != myClassId || obj is not MyCharacter { myEquipAgent.myWeapon: { } weapon }) continue;
            if (myNames.GetByKey(weapon.myClassId, myWeaponClassId) is { } name) GuideManager.Instance?.AddObject(name, obj.Obj);
        }
    }
}

/// <summary>Changes properties of a character until the scene ends.</summary>
public sealed class CharacterPropBehaviour : GuideBehaviourBase
{
    CharacterEntity? character;

    public string myPath = "";
    public int Cookie;

    public List<PropType> PropTypes = [];

    /// <summary>The values to add, in the order of <see cref="PropTypes"/>.</summary>
    public List<int> PropValues = [];

    protected override void DoBehaviourImpl()
    {
        character?.RemoveActionProp(Cookie);
        character = GuideManager.Find<MyCharacter>(myPath)?.myCharacterEntity;
        character?.AddActionProp(Cookie, PropTypes.Zip(PropValues).ToDictionary());
    }

    protected override void WhenDestroyed() => character?.RemoveActionProp(Cookie);
}

/// <summary>Sets the probability that a character flies off like a rocket when it is knocked out.</summary>
public sealed class ChangeAnimationControllerBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    public float myExplosiveDiePercent = 0.2f;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find<MyCharacter>(mySourcePath) is { } character)
            character.myAnimationController.myExplosiveDieLocalPercent = myExplosiveDiePercent;
    }
}

/// <summary>Points the camera at an object or, without one, back at the player's character.</summary>
public sealed class CameraObserveBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject? myObject;

    protected override void DoBehaviourImpl() => FollowCameraController.Instance?.Observe(myObject ?? GuideManager.Find(myPath), null);
}

/// <summary>Shows the range of a skill on the floor whenever the attack button is pressed, until an event fires.</summary>
public sealed class LongAttackBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "", myTargetPath = "";
    [EntityClass] public int mySkillId;
    public GuideEventBase myEndEvent;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        this.Listen(myEndEvent, nameof(myEndEvent.OnFire), () => this.StopListening(SkillPanel.Instance));
    }

    protected override void DoBehaviourImpl()
    {
        if (SkillPanel.Instance is { } panel) this.Listen(panel, nameof(panel.OnBtnBDown), () => ShowSkillRange(panel));
    }

    void ShowSkillRange(SkillPanel panel) =>
        IndicateManager.Instance?.ShowIndicate(mySkillId, panel.myBtnA, panel.myCancelRegion, force: true);
}

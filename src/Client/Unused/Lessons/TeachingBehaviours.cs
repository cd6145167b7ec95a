using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Time stands still, or goes on. What a lesson waits for by the clock waits too.</summary>
public sealed class PauseBehaviour : GuideBehaviourBase
{
    public bool myPause;

    protected override void DoBehaviourImpl() => Time.Scale = myPause ? 0 : 1;
}

/// <summary>Somebody moves at another speed, or stays in a pose each time that something has passed.</summary>
public sealed class PauseAnimatorBehaviour : GuideBehaviourBase
{
    const float Fade = 0.15f;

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
        animator.CrossFade(myAnim, Fade);
        animator.SetBool(myAnimParam, true);
        yield return Wait.Seconds(Fade);
        animator.Speed = myAnimSpeed;
    }
}

/// <summary>The own character turns as a marker looks, or stops turning.</summary>
public sealed class MeTurnBehaviour : GuideBehaviourBase
{
    public SceneObject? myTarget;

    protected override void DoBehaviourImpl()
    {
        if (myTarget != null) MeManager.Instance.TryTurn(myTarget.Forward);
        else MeManager.Instance.StopTurn();
    }
}

/// <summary>Shows somebody going from one marker to another. Only this client sees it.</summary>
public sealed class CharacterMoveBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject myStart, myTarget;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find<MyCharacter>(myPath) is not { } character) return;
        var way = myTarget.Position - myStart.Position;
        if (way == Vector3.Zero) character.SetPosition(myStart.Position);
        else character.myMoveAgent.Move(false, myStart.Position, character.Obj.Forward, way.Length(), TimeManager.Instance.GetTime(), -1);
    }
}

/// <summary>Here all others count as monsters from now on.</summary>
public sealed class ClearRobotBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl()
    {
        foreach (var other in MeManager.MainGame?.EntityDict.Values.OfType<CharacterEntity>() ?? [])
            if (other != MeManager.MainCharacterEntity) other.IsRobot = false;
    }
}

/// <summary>Names characters of one class by the weapons that they hold.</summary>
public sealed class RenameEnemyBehaviour : GuideBehaviourBase
{
    [EntityClass] public int myClassId;

    /// <summary>Weapons, and the names at the same places.</summary>
    [EntityClass] public List<int> myWeaponClassId = [];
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

/// <summary>Changes what a character can do, for as long as the scene stands.</summary>
public sealed class CharacterPropBehaviour : GuideBehaviourBase
{
    CharacterEntity? character;

    public string myPath = "";
    public int Cookie;

    /// <summary>Properties, and what they gain at the same places.</summary>
    public List<PropType> PropTypes = [];
    public List<int> PropValues = [];

    protected override void DoBehaviourImpl()
    {
        character?.RemoveActionProp(Cookie);
        character = GuideManager.Find<MyCharacter>(myPath)?.myCharacterEntity;
        character?.AddActionProp(Cookie, PropTypes.Zip(PropValues).ToDictionary());
    }

    protected override void WhenDestroyed() => character?.RemoveActionProp(Cookie);
}

/// <summary>How often somebody falls with a bang.</summary>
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

/// <summary>The camera looks at something; without an object it follows the own character again.</summary>
public sealed class CameraObserveBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject? myObject;

    protected override void DoBehaviourImpl() => FollowCameraController.Instance?.Observe(myObject ?? GuideManager.Find(myPath), null);
}

/// <summary>Shows on the floor what a skill would do each time that the attack button is pressed, until an event.</summary>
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

using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A character in a match: the toy of a player or a robot, or a monster. Its agents do most of the work. This class connects them, controls
/// size and visibility, and raises the character's events.
/// </summary>
public sealed class MyCharacter : HideableObject, IBattleObject, IActionAgentObject, ISoundMaker
{
    public delegate void DamageDel(MyCharacter character, IBattleObject? attacker, int hp);

    /// <summary>The fractional parts of its multiples are spread evenly between 0 and 1.</summary>
    const float GoldenRatio = 0.618f;

    /// <summary>The speed at which the size is changing.</summary>
    float v;

    /// <summary>The reasons for hiding the circle shadow.</summary>
    int myCNVisible;

    public MyCharacterInfo myCharacterInfo;
    public ActionAgent myActionAgent;
    public AttachAgent myAttachAgent;
    public EquipAgent myEquipAgent;
    public ItemAgent myItemAgent;

    /// <summary>The controller of the visible body.</summary>
    public AnimationController myAnimationController;

    public MoveAgent myMoveAgent;
    public SoundAgent mySoundAgent;
    public BodyAgent myBodyAgent;

    /// <summary>Finds objects for the local player's bag; null for other characters and in modes without bags.</summary>
    public PickAgent? myPickAgent;

    // The postures for carrying another character, hiding under cover and swimming.
    public string myCatchCharacterAnimPostfix = "box", myCoveredAnimPostfix = "covered", mySwimAnimPostfix = "swim";
    public int myCatchCharacterWeaponIndex = 1, myCoveredWeaponIndex = 16, mySwimWeaponIndex = 27;

    /// <summary>The position of a carried character.</summary>
    public SceneObject myCatchCharacterSlot;

    public BoneScaler? myHeadScaler;
    public bool myUseDefDestroyEffect = true;

    /// <summary>Whether this is an important monster, which has its name above it and a larger health bar.</summary>
    public bool myIsBoss;
    public SceneObject? myDestroyEffectPrefab;
    public CircleNode? myCircleNode;

    /// <summary>The number of the posture for empty hands.</summary>
    public int myWeaponAnimIndex;

    /// <summary>The suffix of the animation states for empty hands.</summary>
    public string myAnimationPostfix = "";

    /// <summary>Seconds that the character takes to grow or shrink to a new size.</summary>
    public float myScaleTime = 0.5f;

    public event Action<IBattleObject>? OnHpUpdated;
    public event DamageDel? OnDamage;
    public event Action<MyCharacter, int>? OnCure;

    /// <summary>Raised with the character and the object that has knocked it out.</summary>
    public event Action<MyCharacter, MyGameObject?>? OnDie;

    public event Action<MyCharacter>? OnRelive, OnWeaponFly;
    public event Action? OnSkillReady;

    /// <summary>Raised when the server takes control of the character or returns it.</summary>
    public event Action<MyCharacter, bool>? OnAIStateUpdated;

    /// <summary>Raised with the skill and the length of its cooldown in seconds.</summary>
    public event Action<MyCharacter, int, float>? OnCd;

    public float myTargetScale { get; private set; } = 1;
    SceneObject ISoundMaker.Maker => Obj;

    /// <summary>Controls how visible the character is in grass.</summary>
    public GrassVisibility myGrassVisibility { get; private set; } = null!;

    public override int myClassId => myCharacterInfo.ClassId;
    public CharacterEntity? myCharacterEntity => myEntity as CharacterEntity;
    public float myBodyRange => myMoveAgent.GetMoveRadius();

    /// <summary>Whether the character is still in the plane.</summary>
    public bool IsInPlane => myActionAgent.GetAction<RidePlaneAction>() != null;

    /// <summary>Whether the circle shadow is visible.</summary>
    public bool CNVisible => myCNVisible == 0;

    // ---- lifecycle

    protected override void WhenCreated() => myGrassVisibility = new(this);

    public override void DoStart()
    {
        base.DoStart();
        myBodyAgent.Init();
        // Each toy breathes at its own pace, so that toys that appear together don't blink simultaneously.
        if (myEntity != null) myAnimationController.myAnimator.SetFloat("calm", 0.85f + 0.3f * (myEntity.Id * GoldenRatio % 1));
        var canPick = MeManager.MainGame?.Info.HasBag == true && myEntity != null && myEntity == MeManager.MainCharacterEntity;
        if (!canPick) myPickAgent?.Destroy();
        else if (!myPickAgent.IsAlive())
        {
            myPickAgent = Obj.Add<PickAgent>();
            myPickAgent.myCharacter = this;
        }
    }

    public override void DoApply()
    {
        var entity = myCharacterEntity!;
        StopListening();
        entity.OnPropUpdated += UpdateScale;
        entity.OnHpUpdated += HandleHpUpdated;
        UpdateScale(entity);
        myAnimationController.UpdateWeaponPostfix();
    }

    public override void DoRemove(bool immediate)
    {
        StopListening();
        myEquipAgent.OnRemove();
        myActionAgent.OnRemove();
        base.DoRemove(immediate);
        if (myUseDefDestroyEffect) TriggerManager.Play(TriggerManager.Instance?.myCharacterDestroyTrigger, Obj);
        TriggerManager.Play(myDestroyEffectPrefab, Obj);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        StopListening();
        ClearListener();
    }

    void StopListening()
    {
        myCharacterEntity?.OnPropUpdated -= UpdateScale;
        myCharacterEntity?.OnHpUpdated -= HandleHpUpdated;
    }

    public override void ClearListener()
    {
        base.ClearListener();
        OnHpUpdated = null;
        OnDamage = null;
        OnCure = null;
        OnDie = null;
        OnRelive = OnWeaponFly = null;
        OnSkillReady = null;
        OnAIStateUpdated = null;
        OnCd = null;
    }

    protected override void EachFrame()
    {
        var scale = Obj.LocalScale.X;
        // Without an entity, the size is controlled by whatever shows the toy.
        if (myEntity == null || MathF.Abs(scale - myTargetScale) < 0.001f) return;
        Obj.LocalScale = new(DampedSpring.Step(scale, myTargetScale, ref v, myScaleTime, Time.Delta));
    }

    // ---- damage and health

    public MyGameObject GetObject() => this;
    public ActionAgent GetActionAgent() => myActionAgent;
    public int GetFaction() => myCharacterEntity!.Faction;
    public bool IsFriendOf(MyCharacter other) => GetFaction() == other.GetFaction();
    public int GetHp() => myCharacterEntity!.Hp;
    public int GetBattleProp(PropType propType) => myCharacterEntity!.GetProp(propType);
    public Dictionary<PropType, int> GetBattlePropDict() => myCharacterEntity!.PropDict;

    /// <summary>Changes the health. The event is raised even if it stays the same.</summary>
    public void SetHp(int hp)
    {
        var isUnchanged = myCharacterEntity!.Health == hp;
        myCharacterEntity.Health = hp;
        if (isUnchanged) OnHpUpdated?.Invoke(this);
    }

    /// <summary>Also called for changes by actions, such as a respawn.</summary>
    void HandleHpUpdated(CharacterEntity entity, int change) => OnHpUpdated?.Invoke(this);

    public void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation)
    {
        if (damageValue > 0 && playDamageAnimation) myAnimationController.OnDamage();
        FireDamage(source, damageValue);
    }

    public void HandleOnCure(IBattleObject? source, int damageValue) => FireCure(damageValue);

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList) myActionAgent.DoAction(action);
    }

    public void FireDamage(IBattleObject? source, int hp) => OnDamage?.Invoke(this, source, hp);
    public void FireCure(int hp) => OnCure?.Invoke(this, hp);
    public void FireDie(MyGameObject? killer) => SafeInvoke.Raise(OnDie, listener => listener(this, killer));

    /// <summary>The action of the current knockout, or null if the character isn't knocked out.</summary>
    public DieActionEntity? Fall => myActionAgent.GetActionByType(MyActionType.Die)?.myEntity as DieActionEntity;

    /// <summary>Returns the seconds until the character respawns. Only whole seconds count as passed.</summary>
    /// <param name="seconds">The total duration of the knockout.</param>
    public float GetRespawnSeconds(float seconds)
    {
        var elapsed = Fall is { } fall ? TimeManager.Instance.CalcTimeElapsed(fall.StartTime) : 0;
        return MathF.Max(0, seconds - MathF.Floor(elapsed));
    }

    public void FireRelive() => SafeInvoke.Raise(OnRelive, listener => listener(this));
    public void FireWeaponFly() => OnWeaponFly?.Invoke(this);
    public void FireSkillReady() => OnSkillReady?.Invoke();
    public void FireCd(int skillId, float cd) => OnCd?.Invoke(this, skillId, cd);

    public void FireAIStateUpdated(bool isAI)
    {
        myCharacterEntity!.IsAI = isAI;
        OnAIStateUpdated?.Invoke(this, isAI);
    }

    // ---- permitted actions

    public bool CanTurn() => myActionAgent.CanDoAction(MyActionType.Turn) && (!myActionAgent.IsCurrentMove || CanMultiJoystick());

    /// <summary>Returns whether the character can run in one direction and face another.</summary>
    public bool CanMultiJoystick() => myEquipAgent.myWeapon?.myMultiJoystick ?? true;

    public bool CanDoThrow()
    {
        if (myEquipAgent.myWeapon is { } weapon)
            return myActionAgent.CanDoAction(MyActionType.Throw) && weapon.myActionAgent.CanDoAction(MyActionType.WeaponFly);
        if (myActionAgent.GetActionByType(MyActionType.CatchCharacter)?.myEntity is not CatchCharacterActionEntity carrying) return false;
        var carried = GameObjectManager.Instance?.Find<MyCharacter>(carrying.CatchedCharacterId);
        return carried?.myActionAgent.CanDoAction(MyActionType.KnockFly) == true;
    }

    public bool CanDoSkill(int skillId)
    {
        if (GetCdRemain(skillId) > 0) return false;
        if (SkillInfo.Find(skillId) is not { } skill) return true;
        if (skill.CostEnegy > 0 && myCharacterEntity!.GetEnegy() < skill.CostEnegy) return false;
        var isContinuing = skill.IsSkillDown && myActionAgent.IsCurrentActionType(skill.ActionType);
        return isContinuing || myActionAgent.CanDoAction(skill.ActionType);
    }

    public void DoCd(int skillId)
    {
        var cd = GetCd(skillId);
        if (cd <= 0) return;
        myCharacterEntity!.LastSkillTimeDict[skillId] = TimeManager.Instance.GetTime();
        FireCd(skillId, cd);
    }

    /// <summary>Returns the seconds until a skill can be used again.</summary>
    public float GetCdRemain(int skillId)
    {
        var last = GetLastSkillTime(skillId);
        return last <= 0 ? 0 : MathF.Max(0, GetCd(skillId) - TimeManager.Instance.CalcTimeElapsed(last));
    }

    /// <summary>Returns when a skill was last used, in milliseconds of the game clock, or 0 if it wasn't.</summary>
    public long GetLastSkillTime(int skillId) => myCharacterEntity!.LastSkillTimeDict.GetValueOrDefault(skillId);

    /// <summary>Returns the cooldown of a skill, in seconds.</summary>
    public float GetCd(int skillId) => SkillInfo.Find(skillId) is { } skill ? Formula.CD(myCharacterEntity!.PropDict, skill.Cd) : 0;

    // ---- size and position

    public float GetScale() => CombatStats.GetScale(myCharacterEntity!);

    public void UpdateScale() => UpdateScale(myCharacterEntity!);

    void UpdateScale(CharacterEntity entity)
    {
        myTargetScale = GetScale();
        SetHeadScale(entity.GetFloatProp(PropType.HeadScale));
        myEquipAgent.myWeapon?.UpdateScale(force: false, immediate: false);
    }

    public void SetHeadScale(float scale)
    {
        myHeadScaler?.myScale = scale;
    }

    public override void SetPosition(Vector3 pos)
    {
        var enabled = myMoveAgent.GetMoveEnable();
        myMoveAgent.SetMoveEnable(false);
        Obj.Position = pos;
        myMoveAgent.CancelCorrection();
        if (enabled) myMoveAgent.SetMoveEnable(true);
    }

    // ---- visibility

    protected override void OnVisibilityChanged() => SetCircleNodeVisible(Visible, CircleNodeVisibleFlag.VISIBLE);

    public void SetCircleNodeVisible(bool value, int flag)
    {
        if (myCircleNode == null) return;
        var wasVisible = CNVisible;
        myCNVisible = value ? myCNVisible & ~flag : myCNVisible | flag;
        if (CNVisible != wasVisible) myCircleNode.SetVisible(CNVisible);
    }

    public override void SetGrassState(GrassState state) =>
        myGrassVisibility.Set(state, TriggerManager.Instance?.myGlobalGridGrassEffectTrigger);
    protected override void LateFrame() => myGrassVisibility.Apply();
}

using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A toy in a match: a player's, a robot's or a monster. Its agents do the work; it holds them together, keeps its size, says whether it is
/// seen and tells what happens to it.
/// </summary>
public sealed class MyCharacter : HideableObject, IBattleObject, IActionAgentObject, ISoundMaker
{
    public delegate void DamageDel(MyCharacter character, IBattleObject? attacker, int hp);

    /// <summary>Its multiples lie far from each other in a round.</summary>
    const float GoldenRatio = 0.618f;

    float v;
    int myCNVisible;

    public MyCharacterInfo myCharacterInfo;
    public ActionAgent myActionAgent;
    public AttachAgent myAttachAgent;
    public EquipAgent myEquipAgent;
    public ItemAgent myItemAgent;

    /// <summary>Drives the body that is shown.</summary>
    public AnimationController myAnimationController;

    public MoveAgent myMoveAgent;
    public SoundAgent mySoundAgent;
    public BodyAgent myBodyAgent;

    // How it holds itself while it carries another, is under cover, or swims.
    public string myCatchCharacterAnimPostfix = "box", myCoveredAnimPostfix = "covered", mySwimAnimPostfix = "swim";
    public int myCatchCharacterWeaponIndex = 1, myCoveredWeaponIndex = 16, mySwimWeaponIndex = 27;

    /// <summary>Where a carried character sits.</summary>
    public SceneObject myCatchCharacterSlot;

    public BoneScaler? myHeadScaler;
    public bool myUseDefDestroyEffect = true;

    /// <summary>A monster that all shall notice: it has its name over it and a larger bar.</summary>
    public bool myIsBoss;
    public SceneObject? myDestroyEffectPrefab;
    public CircleNode? myCircleNode;

    /// <summary>How it holds itself with empty hands.</summary>
    public int myWeaponAnimIndex;
    public string myAnimationPostfix = "";

    /// <summary>Seconds in which it grows or shrinks.</summary>
    public float myScaleTime = 0.5f;

    public event Action<IBattleObject>? OnHpUpdated;
    public event DamageDel? OnDamage;
    public event Action<MyCharacter, int>? OnCure;

    /// <summary>Gets who knocked it out, too.</summary>
    public event Action<MyCharacter, MyGameObject?>? OnDie;

    public event Action<MyCharacter>? OnRelive, OnWeaponFly;
    public event Action? OnSkillReady;

    /// <summary>The server steers the character from now on, or no longer.</summary>
    public event Action<MyCharacter, bool>? OnAIStateUpdated;

    /// <summary>Gets the skill and the seconds from its last use to the next.</summary>
    public event Action<MyCharacter, int, float>? OnCd;

    public float myTargetScale { get; private set; } = 1;
    SceneObject ISoundMaker.Maker => Obj;

    /// <summary>Picks things up for the own bag; none for others, and in modes without bags.</summary>
    public PickAgent? myPickAgent { get; private set; }

    /// <summary>What the grass makes of it in which it hides.</summary>
    public GrassVisibility myGrassVisibility { get; private set; } = null!;

    public override int myClassId => myCharacterInfo.ClassId;
    public CharacterEntity? myCharacterEntity => myEntity as CharacterEntity;
    public float myBodyRange => myMoveAgent.GetMoveRadius();

    /// <summary>Whether it still sits in the plane.</summary>
    public bool IsRiding => myActionAgent.GetAction<RidePlaneAction>() != null;

    public bool CNVisible => myCNVisible == 0;

    // ---- life

    protected override void WhenCreated() => myGrassVisibility = new(this);

    public override void DoStart()
    {
        base.DoStart();
        myBodyAgent.Init();
        // Each breathes at its own pace, so that those who came together don't all blink at once.
        if (myEntity != null) myAnimationController.myAnimator.SetFloat("calm", 0.85f + 0.3f * (myEntity.Id * GoldenRatio % 1));
        var picks = MeManager.MainGame?.Info.HasBag == true && myEntity != null && myEntity == MeManager.MainCharacterEntity;
        if (!picks) myPickAgent?.Destroy();
        else if (!myPickAgent.IsAlive())
        {
            myPickAgent = Obj.Add<PickAgent>();
            myPickAgent.myCharacter = this;
        }
    }

    public override void DoApply()
    {
        var entity = myCharacterEntity!;
        entity.OnPropUpdated -= UpdateScale;
        entity.OnPropUpdated += UpdateScale;
        UpdateScale(entity);
        myAnimationController.UpdateWeaponPostfix();
    }

    public override void DoRemove(bool immediate)
    {
        if (myCharacterEntity is { } entity) entity.OnPropUpdated -= UpdateScale;
        myEquipAgent.OnRemove();
        myActionAgent.OnRemove();
        base.DoRemove(immediate);
        if (myUseDefDestroyEffect) TriggerManager.Play(TriggerManager.Instance?.myCharacterDestroyTrigger, Obj);
        TriggerManager.Play(myDestroyEffectPrefab, Obj);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (myCharacterEntity is { } entity) entity.OnPropUpdated -= UpdateScale;
        ClearListener();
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
        // One that belongs to no match is as large as whoever shows it wants.
        if (myEntity == null || MathF.Abs(scale - myTargetScale) < 0.001f) return;
        Obj.LocalScale = new(DampedSpring.Step(scale, myTargetScale, ref v, myScaleTime, Time.Delta));
    }

    // ---- hits

    public MyGameObject GetObject() => this;
    public ActionAgent GetActionAgent() => myActionAgent;
    public int GetFaction() => myCharacterEntity!.Faction;
    public bool IsFriendOf(MyCharacter other) => GetFaction() == other.GetFaction();
    public int GetHp() => myCharacterEntity!.Hp;
    public int GetBattleProp(PropType propType) => myCharacterEntity!.GetProp(propType);
    public Dictionary<PropType, int> GetBattlePropDict() => myCharacterEntity!.PropDict;

    public void SetHp(int hp)
    {
        myCharacterEntity!.Health = hp;
        OnHpUpdated?.Invoke(this);
    }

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

    /// <summary>How it was knocked out, while it is.</summary>
    public DieActionEntity? Fall => myActionAgent.GetActionByType(MyActionType.Die)?.myEntity as DieActionEntity;

    /// <summary>Whole seconds until it is back, if it is out for so long.</summary>
    public int GetReliveSeconds(float seconds)
    {
        var gone = Fall is { } fall ? TimeManager.Instance.CalcTimeElapsed(fall.StartTime) : 0;
        return Math.Max(0, (int)MathF.Ceiling(seconds - gone));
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

    // ---- what it may do now

    public bool CanTurn() => myActionAgent.CanDoAction(MyActionType.Turn) && (!myActionAgent.IsCurrentMove || CanMultiJoystick());

    /// <summary>Whether it can run one way and look another.</summary>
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
        var goesOn = skill.IsSkillDown && myActionAgent.IsCurrentActionType(skill.ActionType);
        return goesOn || myActionAgent.CanDoAction(skill.ActionType);
    }

    public void DoCd(int skillId)
    {
        var cd = GetCd(skillId);
        if (cd <= 0) return;
        myCharacterEntity!.LastSkillTimeDict[skillId] = TimeManager.Instance.GetTime();
        FireCd(skillId, cd);
    }

    /// <summary>Seconds until a skill can be used again.</summary>
    public float GetCdRemain(int skillId)
    {
        var last = GetLastSkillTime(skillId);
        return last <= 0 ? 0 : MathF.Max(0, GetCd(skillId) - TimeManager.Instance.CalcTimeElapsed(last));
    }

    /// <summary>When a skill was used last, in milliseconds of the match's clock; 0 for never.</summary>
    public long GetLastSkillTime(int skillId) => myCharacterEntity!.LastSkillTimeDict.GetValueOrDefault(skillId);

    /// <summary>Seconds from one use of a skill to the next.</summary>
    public float GetCd(int skillId) => SkillInfo.Find(skillId) is { } skill ? Formula.CD(myCharacterEntity!.PropDict, skill.Cd) : 0;

    // ---- size and place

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

    // ---- whether it is seen

    protected override void ShowRest() => SetCircleNodeVisible(Visible, CircleNodeVisibleFlag.VISIBLE);

    public void SetCircleNodeVisible(bool value, int flag)
    {
        if (myCircleNode == null) return;
        var before = CNVisible;
        myCNVisible = value ? myCNVisible & ~flag : myCNVisible | flag;
        if (CNVisible != before) myCircleNode.SetVisible(CNVisible);
    }

    public override void SetGrassState(GrassState state) => myGrassVisibility.Set(state, TriggerManager.Instance?.myGlobalGridGrassEffectTrigger);
    protected override void LateFrame() => myGrassVisibility.Show();
}

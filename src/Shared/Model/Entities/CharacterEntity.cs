using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>A character in a match: a player's toy, a robot, a monster or a game master who is watching.</summary>
public class CharacterEntity : ActingEntity
{
    public const int FullHp = 10000;

    int hp, money = 5;

    /// <summary>Passes the change in health.</summary>
    public event Action<CharacterEntity, int>? OnHpUpdated;
    /// <summary>Passes the old and the new value.</summary>
    public event Action<CharacterEntity, int, int>? OnAngerUpdated, OnExpUpdated;
    public event Action<CharacterEntity>? OnPropUpdated, OnLevelUpdated, OnMoneyUpdated, OnEnegyUpdated;
    /// <summary>Passes the index of the bag cell.</summary>
    public event Action<CharacterEntity, int>? OnBagUpdated;

    public string Name = "", Icon = "";
    /// <summary>Entity ids of the weapon in hand and of the spare weapon; -1 for none.</summary>
    public int Weapon = -1, SpareWeapon = -1;
    public Dictionary<int, BagCell> Bag = [];
    public bool IsPlayer, IsRobot, IsAI, IsGM;
    /// <summary>Poses at the end of a match: for winners, losers and the best player.</summary>
    public int WinActionId, LoseActionId, MVPActionId;
    public int Anger;
    /// <summary>The energy at PreEnegyTime. It has been regenerating since then. If PreEnegyTime is 0, the energy is full.</summary>
    public int PreEnegy;
    public long PreEnegyTime;
    public int Exp, Level;
    /// <summary>Levels that running actions add.</summary>
    public int AdditionLevel;
    public int PlayerID;
    public int Faction = Const.MonsterFaction;
    /// <summary>The effective properties: the properties of the character's class plus everything that is added below.</summary>
    public Props PropDict = [];
    /// <summary>Properties added by running actions, by the cookie of the action.</summary>
    public Dictionary<int, Props> ActionPropDict = [];
    /// <summary>Properties added by buffs that the character has picked up.</summary>
    public Props PassivePropDict = [];
    public Props? WeaponPropDict;
    /// <summary>Properties added by worn accessories, by their entity ids.</summary>
    public Dictionary<int, Props> AccessoryPropDict = [];
    public Props? GamePropDict = [];
    /// <summary>Start time of the last cooldown of each skill, by ClassId.</summary>
    public Dictionary<int, long> LastSkillTimeDict = [];
    /// <summary>Entity ids of the worn accessories.</summary>
    public List<int> AccessoryList = [];

    /// <summary>How the grass around the character affects its appearance.</summary>
    public GrassState GrassState { get; internal set; } = GrassState.Show;

    /// <summary>The grass cells in which the character is hiding, in the order in which it entered them.</summary>
    internal List<GridTerrainGrassEntity> GrassCells { get; } = [];

    /// <summary>The grass patches in which the character is hiding. Only some maps have patches.</summary>
    public List<GrassEntity> GrassPatches { get; } = [];

    /// <summary>
    /// Whether a faction can see the character. Other factions can't see it while it hides in grass that none of their characters sees
    /// into, or while it stands still under a box.
    /// </summary>
    public bool IsSeenBy(int faction)
    {
        if (faction == Faction) return true;
        if (IsHiddenUnderBox) return false;
        if (GrassCells.Count > 0 && !GrassCells[^1].IsSeenBy(faction)) return false;
        return IsSeenInPatches(faction);
    }

    /// <summary>Whether a faction can see the character in its grass patches. If patches overlap, seeing into one is enough.</summary>
    public bool IsSeenInPatches(int faction) => GrassPatches.Count == 0 || GrassPatches.Exists(patch => patch.IsSeenBy(faction));

    /// <summary>Whether attacks can hit the character at all.</summary>
    public bool CanBeHit => hp > 0 && ActionHandler?.Actions.Exists(BlocksHits) != true;

    static bool BlocksHits(ActionEntity? action) => action?.ActionType is
        MyActionType.Die or MyActionType.FakeDie or MyActionType.Fall or MyActionType.Disable or MyActionType.Invincible
        or MyActionType.SkillMove or MyActionType.SkillFloatMove or MyActionType.OnSky or MyActionType.AppearAnimation;

    bool IsHiddenUnderBox => IsRunning(MyActionType.Covered) && !IsRunning(MyActionType.Move);

    /// <summary>Whether the character is a player's or a robot's toy, not a monster.</summary>
    public bool IsParticipant => IsPlayer || IsRobot;

    public CharacterInfo CharacterInfo => (CharacterInfo)Info;

    /// <summary>Health as a fraction of the character's maximum; <see cref="FullHp"/> is full health.</summary>
    public int Hp
    {
        get => hp;
        set
        {
            if (hp == value) return;
            var change = value - hp;
            hp = value;
            OnHpUpdated?.Invoke(this, change);
        }
    }

    /// <summary>Losing health increases the character's anger.</summary>
    public override int Health
    {
        get => hp;
        set
        {
            if (value < hp) AddAnger(Formula.GetDamageAnger(hp - value, PropDict));
            Hp = value;
        }
    }

    public override Props BattleProps => PropDict;

    public int Money
    {
        get => money;
        set
        {
            if (money == value) return;
            money = value;
            OnMoneyUpdated?.Invoke(this);
        }
    }

    /// <summary>Whether a running action prevents the character from gaining anger.</summary>
    public bool StopAnger
    {
        get
        {
            if (ActionHandler != null)
                foreach (var action in ActionHandler.Actions)
                    if (action?.StopsAnger(this) == true) return true;
            return false;
        }
    }

    public int GetProp(PropType type) => Formula.GetProp(PropDict, type);
    public float GetFloatProp(PropType type) => Formula.GetFloatProp(PropDict, type);
    public Props GetPropDict() => PropDict;
    public int GetSpeed(bool rush) => rush ? Formula.RUSH_SPEED(PropDict) : Formula.SPEED(PropDict);
    public int GetAnger() => Anger;

    /// <summary>
    /// Returns the energy at the current match time. While a late message is handled, this time can be before the last change.
    /// </summary>
    public int GetEnegy()
    {
        var max = GetProp(PropType.MaxEnegy);
        if (PreEnegyTime == 0) return max;
        var seconds = TimeManager.CalcTimeElapsed(PreEnegyTime, TimeManager.Instance.GetTime());
        var energy = PreEnegy + seconds * GetProp(PropType.EnegyRecoverSpd);
        return (int)Math.Max(0, Math.Min(max, energy));
    }

    public void SetHp(int hp) => Hp = Math.Clamp(hp, 0, FullHp);

    public void SetAnger(int value)
    {
        if (value == Anger) return;
        var old = Anger;
        Anger = MathUtils.Clamp(0, GetProp(PropType.MaxAnger), value);
        OnAngerUpdated?.Invoke(this, old, Anger);
    }

    public void AddAnger(int value)
    {
        if (!StopAnger) SetAnger(Anger + value);
    }

    public void DecreaseAnger(int value) => SetAnger(Anger - value);

    /// <summary>Sets the current energy, which regenerates from now on.</summary>
    public void SetEnegy(int value)
    {
        (PreEnegy, PreEnegyTime) = (value, TimeManager.Instance.GetTime());
        OnEnegyUpdated?.Invoke(this);
    }

    public void SetExp(int exp)
    {
        var (oldExp, oldLevel) = (Exp, Level);
        Exp = exp;
        Level = NumericalManager.Instance.CalcLevelByExp(exp, Game?.Info.LevelCfgKey ?? "", out _);
        OnExpUpdated?.Invoke(this, oldExp, exp);
        if (Level == oldLevel) return;
        Formula.CALC_PROP(this);
        OnLevelUpdated?.Invoke(this);
    }

    /// <summary>Adds levels; negative values remove them.</summary>
    public void AddAdditionLevel(int level)
    {
        AdditionLevel += level;
        Formula.CALC_PROP(this);
    }

    /// <summary>Adds the properties of an action. Throws an exception if there are already some for its cookie.</summary>
    public void AddActionProp(int cookie, Props? props)
    {
        if (props is not { Count: > 0 }) return;
        ActionPropDict.Add(cookie, props);
        Formula.CALC_PROP(this);
    }

    public void SetActionProp(int cookie, Props? props)
    {
        if (props is not { Count: > 0 }) return;
        ActionPropDict[cookie] = props;
        Formula.CALC_PROP(this);
    }

    public void RemoveActionProp(int cookie)
    {
        if (ActionPropDict.Remove(cookie)) Formula.CALC_PROP(this);
    }

    public void AddAccessoryProp(int id, Props? props)
    {
        if (props is not { Count: > 0 }) return;
        AccessoryPropDict.Add(id, props);
        Formula.CALC_PROP(this);
    }

    public void RemoveAccessoryProp(int id)
    {
        if (AccessoryPropDict.Remove(id)) Formula.CALC_PROP(this);
    }

    public void SetWeaponProp(Props? props)
    {
        WeaponPropDict = props;
        Formula.CALC_PROP(this);
    }

    public void RemoveWeaponProp()
    {
        if (WeaponPropDict != null) SetWeaponProp(null);
    }

    public void SetGameProp(Props? props)
    {
        GamePropDict = props;
        Formula.CALC_PROP(this);
    }

    public void RemoveGameProp()
    {
        if (GamePropDict != null) SetGameProp(null);
    }

    public void AddPassivePropDict(Props? props)
    {
        if (props is not { Count: > 0 }) return;
        foreach (var (type, value) in props) PassivePropDict[type] = PassivePropDict.GetValueOrDefault(type) + value;
        Formula.CALC_PROP(this);
    }

    /// <summary>Sets the character's speed, regardless of what has changed it so far.</summary>
    public void SetSpeed(int speed) => AddPassivePropDict(new() { [PropType.Speed] = speed - Formula.GetProp(PropDict, PropType.Speed) });

    public void ResetPassiveProp()
    {
        PassivePropDict = [];
        Formula.CALC_PROP(this);
    }

    /// <summary>Stores the energy regenerated so far, because the properties may change the rate of regeneration.</summary>
    public void BeforeCalcProp() => SetEnegy(GetEnegy());

    public void FirePropUpdated() => OnPropUpdated?.Invoke(this);

    /// <summary>Whether a worn accessory prevents the character from wearing one of this class.</summary>
    public bool IsAccessoryDiscard(int classID)
    {
        foreach (var id in AccessoryList)
        {
            if (Game?.GetEntity(id) is not { } accessory) continue;
            var behaviour = AccessoryMutexManager.Instance.GetBehaviour(accessory.Info.ClassId, classID);
            if (behaviour == AccessoryMutexBehaviour.Discard) return true;
        }
        return false;
    }

    /// <summary>
    /// Returns the index of the bag cell for an entity: a cell with the same class if such items stack, otherwise the first free cell, or
    /// -1 if there is none.
    /// </summary>
    public int FindBagIndex(GameEntity entity)
    {
        if (entity is ItemEntity { ItemInfo.Overlay: true })
            for (var i = 0; i < Const.BAG_CAPACITY; i++)
                if (Game?.GetEntity(SelectInBag(i))?.Info.ClassId == entity.Info.ClassId) return i;
        for (var i = 0; i < Const.BAG_CAPACITY; i++)
            if (!Bag.ContainsKey(i)) return i;
        return -1;
    }

    public int AddToBag(GameEntity entity, int index)
    {
        DebugUtils.Assert(index is >= 0 and < Const.BAG_CAPACITY, "");
        if (!Bag.TryGetValue(index, out var cell)) Bag[index] = cell = new BagCell { Index = index };
        cell.Entities.Add(entity.Id);
        OnBagUpdated?.Invoke(this, index);
        return index;
    }

    /// <param name="id">Entity id of the item to remove; below 1 to empty the whole cell.</param>
    public void RemoveInBag(int index, int id)
    {
        if (!Bag.TryGetValue(index, out var cell)) return;
        if (id > 0) cell.Entities.Remove(id);
        if (id < 1 || cell.Entities.Count == 0) Bag.Remove(index);
        OnBagUpdated?.Invoke(this, index);
    }

    /// <summary>Returns the id of the entity that has been in a cell for the longest time, or -1.</summary>
    public int SelectInBag(int index) => Bag.GetValueOrDefault(index)?.Entities is [var first, ..] ? first : -1;

    public override void Apply()
    {
        base.Apply();
        Formula.CALC_PROP(this);
        WorldObject?.DoApply();
    }

    public override void ClearListener()
    {
        base.ClearListener();
        OnHpUpdated = OnBagUpdated = null;
        OnAngerUpdated = OnExpUpdated = null;
        OnPropUpdated = OnLevelUpdated = OnMoneyUpdated = OnEnegyUpdated = null;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        var classId = w.IsReading ? 0 : Info.ClassId;
        w.Int32(ref classId);
        if (w.IsReading) Info = GetInfo(classId);
        w.String(ref Name);
        w.Int32(ref Weapon);
        w.Int32(ref SpareWeapon);
        w.Record(ref ActionHandler);
        var newHp = hp;
        w.Int32(ref newHp);
        Hp = newHp;
        w.Int32(ref Exp);
        w.Int32(ref Level);
        w.Int32(ref AdditionLevel);
        w.Int32(ref PlayerID);
        w.Int32(ref Faction);
        w.Bool(ref IsPlayer);
        w.Bool(ref IsRobot);
        w.Bool(ref IsAI);
        w.Bool(ref IsGM);
        w.Int32(ref Anger);
        var newMoney = money;
        w.Int32(ref newMoney);
        Money = newMoney;
        w.String(ref Icon);
        w.Int32(ref PreEnegy);
        w.Int64(ref PreEnegyTime);
        w.Int32(ref WinActionId);
        w.Int32(ref LoseActionId);
        w.Int32(ref MVPActionId);
        w.Values(ref Bag, cell => cell.Index, CollectionOptions.CountAsByte);
        SerializePassiveProps(w);
        w.Dict(ref LastSkillTimeDict, Codecs.Int32, Codecs.Int64);
        w.List(ref AccessoryList, Codecs.Int32);
    }

    /// <summary>Property types are serialised as one byte. Larger ones would be read as other types, so they are left out.</summary>
    void SerializePassiveProps(Serializer w)
    {
        var props = PassivePropDict;
        if (!w.IsReading)
            foreach (var (type, _) in PassivePropDict)
            {
                if ((int)type <= byte.MaxValue) continue;
                LogUtils.Error($"The property {type} of a passive buff can't be sent, so it is left out");
                if (props == PassivePropDict) props = new Props(props);
                props.Remove(type);
            }
        w.Dict(ref props, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
        if (w.IsReading) PassivePropDict = props;
    }
}

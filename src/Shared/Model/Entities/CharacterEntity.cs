using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>A character in a match: a player's, a robot, a monster or a game master who watches.</summary>
public class CharacterEntity : ActingEntity
{
    public const int FullHp = 10000;

    int hp, money = 5;

    /// <summary>Gets the difference.</summary>
    public event Action<CharacterEntity, int>? OnHpUpdated;
    /// <summary>These get the old and the new value.</summary>
    public event Action<CharacterEntity, int, int>? OnAngerUpdated, OnExpUpdated;
    public event Action<CharacterEntity>? OnPropUpdated, OnLevelUpdated, OnMoneyUpdated, OnEnegyUpdated;
    /// <summary>Gets the number of the cell.</summary>
    public event Action<CharacterEntity, int>? OnBagUpdated;

    public string Name = "", Icon = "";
    /// <summary>Entity ids of the weapon in hand and of the one put away; -1 for none.</summary>
    public int Weapon = -1, SpareWeapon = -1;
    public Dictionary<int, BagCell> Bag = [];
    public bool IsPlayer, IsRobot, IsAI, IsGM;
    /// <summary>How the player shows his joy, his sorrow and his pride at the end.</summary>
    public int WinActionId, LoseActionId, MVPActionId;
    public int Anger;
    /// <summary>The energy at a time; it has grown since. The time 0 means full energy.</summary>
    public int PreEnegy;
    public long PreEnegyTime;
    public int Exp, Level;
    /// <summary>Levels that running statuses add.</summary>
    public int AdditionLevel;
    public int PlayerID;
    public int Faction = Const.MonsterFaction;
    /// <summary>The properties that count: those of the class with all that is added below.</summary>
    public Props PropDict = [];
    /// <summary>What running actions add, by their cookies.</summary>
    public Dictionary<int, Props> ActionPropDict = [];
    /// <summary>What buffs added that were picked up.</summary>
    public Props PassivePropDict = [];
    public Props? WeaponPropDict;
    /// <summary>What worn accessories add, by their entity ids.</summary>
    public Dictionary<int, Props> AccessoryPropDict = [];
    public Props? GamePropDict = [];
    /// <summary>When the cooldown of each skill began.</summary>
    public Dictionary<int, long> LastSkillTimeDict = [];
    /// <summary>Entity ids of the worn accessories.</summary>
    public List<int> AccessoryList = [];

    /// <summary>How the grass around him makes the character look.</summary>
    public GrassState GrassState { get; internal set; } = GrassState.Show;

    /// <summary>The grass cells that the character has entered and not left.</summary>
    internal List<GridTerrainGrassEntity> GrassCells { get; } = [];

    /// <summary>The patches of grass, where maps have such, in which the character hides.</summary>
    public List<GrassEntity> GrassPatches { get; } = [];

    /// <summary>
    /// Whether a side may know where it is: not of an enemy who hides in grass that nobody looks into, nor of one who sits still under a
    /// box.
    /// </summary>
    public bool IsSeenBy(int faction)
    {
        if (faction == Faction) return true;
        if (IsHiddenUnderBox) return false;
        if (GrassCells.Count > 0 && !GrassCells[^1].IsSeenBy(faction)) return false;
        return IsSeenInPatches(faction);
    }

    /// <summary>Where patches overlap, one that holds somebody of a side is enough for it.</summary>
    public bool IsSeenInPatches(int faction) => GrassPatches.Count == 0 || GrassPatches.Exists(patch => patch.IsSeenBy(faction));

    /// <summary>Whether a blow can reach him at all.</summary>
    public bool CanBeHit => hp > 0 && ActionHandler?.Actions.Exists(BlocksHits) != true;

    static bool BlocksHits(ActionEntity? action) => action?.ActionType is
        MyActionType.Die or MyActionType.FakeDie or MyActionType.Fall or MyActionType.Disable or MyActionType.Invincible
        or MyActionType.SkillMove or MyActionType.SkillFloatMove or MyActionType.OnSky or MyActionType.AppearAnimation;

    bool IsHiddenUnderBox => IsRunning(MyActionType.Covered) && !IsRunning(MyActionType.Move);

    /// <summary>Whether it is a player's toy or a robot's. Monsters don't count.</summary>
    public bool IsParticipant => IsPlayer || IsRobot;

    public CharacterInfo CharacterInfo => (CharacterInfo)Info;

    /// <summary>Health as a share of the most that the character can have; <see cref="FullHp"/> is all.</summary>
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

    /// <summary>Losing health makes angry.</summary>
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

    /// <summary>Whether a running action keeps the character from getting angry.</summary>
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

    /// <summary>The energy now, or before it was last set: what is heard late happens at its own time.</summary>
    public int GetEnegy()
    {
        var most = GetProp(PropType.MaxEnegy);
        if (PreEnegyTime == 0) return most;
        var seconds = TimeManager.CalcTimeElapsed(PreEnegyTime, TimeManager.Instance.GetTime());
        var grown = PreEnegy + seconds * GetProp(PropType.EnegyRecoverSpd);
        return (int)Math.Max(0, Math.Min(most, grown));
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

    /// <summary>The energy from now on; it grows by itself.</summary>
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

    /// <summary>Adds levels, or takes them away again below 0.</summary>
    public void AddAdditionLevel(int level)
    {
        AdditionLevel += level;
        Formula.CALC_PROP(this);
    }

    /// <summary>Adds the properties of an action; its cookie must be new here.</summary>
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

    /// <summary>Gives the character a speed, whatever has made him fast or slow so far.</summary>
    public void SetSpeed(int speed) => AddPassivePropDict(new() { [PropType.Speed] = speed - Formula.GetProp(PropDict, PropType.Speed) });

    public void ResetPassiveProp()
    {
        PassivePropDict = [];
        Formula.CALC_PROP(this);
    }

    /// <summary>Keeps the energy that has grown at the old speed.</summary>
    public void BeforeCalcProp() => SetEnegy(GetEnegy());

    public void FirePropUpdated() => OnPropUpdated?.Invoke(this);

    /// <summary>Whether a worn accessory keeps one of this class from being worn.</summary>
    public bool IsAccessoryDiscard(int classID)
    {
        foreach (var id in AccessoryList)
        {
            if (Game?.GetEntity(id) is not { } worn) continue;
            var together = AccessoryMutexManager.Instance.GetBehaviour(worn.Info.ClassId, classID);
            if (together == AccessoryMutexBehaviour.Discard) return true;
        }
        return false;
    }

    /// <summary>The cell for an entity: that of its class if such things stack, else the first free one, else -1.</summary>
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

    /// <param name="id">Entity id of what is taken out; below 1 for the whole cell.</param>
    public void RemoveInBag(int index, int id)
    {
        if (!Bag.TryGetValue(index, out var cell)) return;
        if (id > 0) cell.Entities.Remove(id);
        if (id < 1 || cell.Entities.Count == 0) Bag.Remove(index);
        OnBagUpdated?.Invoke(this, index);
    }

    /// <summary>The entity that lies longest in a cell, or -1.</summary>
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
        if (w.IsReading) Info = InfoOf(classId);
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

    /// <summary>The types travel in one byte. Greater ones would arrive as others, so they stay here.</summary>
    void SerializePassiveProps(Serializer w)
    {
        var props = PassivePropDict;
        if (!w.IsReading)
            foreach (var (type, _) in PassivePropDict)
            {
                if ((int)type <= byte.MaxValue) continue;
                LogUtils.Error($"{type} of a passive buff can't travel");
                if (props == PassivePropDict) props = new Props(props);
                props.Remove(type);
            }
        w.Dict(ref props, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
        if (w.IsReading) PassivePropDict = props;
    }
}

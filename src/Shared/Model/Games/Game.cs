using System.Numerics;
using System.Reflection;

namespace Common;

/// <summary>
/// A match: its entities, scores, terrain and events. The record that the server sends at the start is also the live
/// model. What arrives before <see cref="Apply"/> waits for it.
/// </summary>
public class Game : MySerializable
{
    public delegate void DamageEvent(IWorldObject target, IWorldObject? source, int damageValue);
    public delegate void HitEvent(int sourceId, int targetId, int skillId, int skillClassId, int hitIndex,
        Vector3 pos, Vector3 dir, int damageValue, List<ActionEntity?> actionList, long hitTime);
    public delegate void CharacterDieEvent(IWorldObject character, IWorldObject? killer);

    uint navMask;

    public event Action? OnNavMaskUpdated, OnWaitCountdown, OnWaitCountdownEnd, OnGameStart, OnAfterGameStart;
    /// <summary>Gets the faction that won.</summary>
    public event Action<int>? OnGameComplete;
    public event DamageEvent? OnDamage;
    public event HitEvent? OnHit;
    public event CharacterDieEvent? OnCharacterDie;
    public event Action<GameEntity>? OnBeforeAddEntity, OnAddEntity;
    /// <summary>These get the entity's id.</summary>
    public event Action<int>? OnRemoveEntity, OnAfterRemoveEntity;

    /// <summary>The settings of the mode.</summary>
    public GameInfo Info;
    public int Id;
    public Dictionary<int, GameEntity> EntityDict = [];
    public bool IsPrivate;
    /// <summary>When the countdown to the start began; 0 while none runs.</summary>
    public long WaitCountTime;
    public bool Started;
    public long StartTime;
    public PlayerKillRecorder PlayerKillRecorder = new();
    public FactionScore FactionScoreRecorder = new();
    /// <summary>None unless the mode has terrain.</summary>
    public GameGridTerrain? GridTerrain;
    /// <summary>The match is over.</summary>
    public bool End;
    /// <summary>The world shows the match.</summary>
    public bool Applyed;

    /// <summary>
    /// Since when something has been counted: somebody has had enough to win, in modes in which he has to hold it for a while, or the shops
    /// are open, or a bout runs. 0 if that is unknown.
    /// </summary>
    public long PhaseStartTime;
    /// <summary>Until when characters may be changed.</summary>
    public long ChangeCharacterTime;
    public List<Action> DelayMessageList = [];

    /// <summary>
    /// The seats by the players' ids, those too who have left their characters to robots. They don't travel with the record.
    /// </summary>
    public Dictionary<int, GamePlayerInfo> Players { get; } = [];

    /// <summary>The navigation areas that are closed, one bit each.</summary>
    public uint NavMask
    {
        get => navMask;
        set
        {
            if (navMask == value) return;
            navMask = value;
            OnNavMaskUpdated?.Invoke();
        }
    }

    public GameEntity? GetEntity(int id) => EntityDict.GetValueOrDefault(id);

    /// <summary>The entity of a number; none when it is gone or something else.</summary>
    public T? Find<T>(int id) where T : GameEntity => GetEntity(id) as T;

    public bool HasEntity(int id) => EntityDict.ContainsKey(id);

    /// <summary>All toys, all weapons, or whatever else is asked for.</summary>
    public IEnumerable<T> GetEntities<T>() where T : GameEntity => EntityDict.Values.OfType<T>();

    /// <summary>Adds an entity, whose id must be new here.</summary>
    public virtual void AddEntity(GameEntity entity)
    {
        EntityDict.Add(entity.Id, entity);
        entity.Game = this;
        // What the mode adds to everybody doesn't travel with him.
        if (entity is CharacterEntity character) character.GamePropDict = Info.PropDict;
    }

    public virtual void RemoveEntity(int id) => EntityDict.Remove(id);

    /// <summary>The recorder of a class, whatever the mode calls it; none in modes without one.</summary>
    public T? GetPart<T>() where T : class
    {
        foreach (var field in GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.FieldType == typeof(T)) return field.GetValue(this) as T;
        return null;
    }

    /// <summary>Full seconds until what somebody holds has won.</summary>
    /// <param name="delay">For so many seconds he has to hold it.</param>
    public int HoldSecondsLeft(float delay)
    {
        if (PhaseStartTime == 0) return (int)delay;
        var held = TimeManager.Instance.CalcTimeElapsed(PhaseStartTime);
        return (int)MathF.Round(MathF.Max(0, delay - held));
    }

    /// <summary>Keeps a message until the world shows the match.</summary>
    public void AddDelayMessage(Action message) => DelayMessageList.Add(message);

    /// <summary>
    /// Shows a received match: gives each entity its object, removes all others, then lays the terrain, shows the state
    /// of the entities and handles the messages that have waited. What fails is logged and stops nothing else.
    /// </summary>
    public void Apply()
    {
        Applyed = true;
        GameEntity[] entities = [.. EntityDict.Values];
        foreach (var entity in entities) RunSafely(() => Bind(entity));
        if (Host.Current.World is { } world)
            foreach (var id in world.ObjectIds.ToArray())
                if (!EntityDict.ContainsKey(id)) RunSafely(() => world.DestroyGameObject(id, immediate: false));
        if (GridTerrain != null) RunSafely(GridTerrain.Apply);
        foreach (var entity in entities) RunSafely(entity.Apply);
        foreach (var message in DelayMessageList.ToArray()) RunSafely(message);
        DelayMessageList.Clear();
    }

    void Bind(GameEntity entity)
    {
        entity.Game = this;
        if (Host.Current.World is not { } world) return;
        if (world.GetObject(entity.Id) is { } standing)
        {
            if (standing.ClassId == entity.Info.ClassId)
            {
                (standing.Entity, entity.WorldObject) = (entity, standing);
                standing.DoStart();
                return;
            }
            world.DestroyGameObject(entity.Id, immediate: false);
        }
        if (entity.Info.EntityType == EntityType.Character) world.LoadCharacter(entity.Info.ClassId);
        world.InstantiateGameObject(entity);
    }

    /// <summary>Ends the match: hands on the local player's result, stops all characters and tells everyone who won.</summary>
    public void GameComplete(bool win, int winFaction, Dictionary<PlayerItemType, int> awardDict, List<int> mvp,
        Dictionary<MoneyReason, int> moneyReason, int rank, int killCount)
    {
        End = true;
        if (Host.Current.World is { MainCharacterEntity: { } me } world)
        {
            var result = new GameResult
            {
                Win = win, WinFaction = winFaction, CompleteType = Info.CompleteType, AwardDict = awardDict,
                MoneyReason = moneyReason, MeCharacter = new CharacterCompleteInfo(me), Mvp = mvp, Rank = rank, KillCount = killCount,
            };
            foreach (var character in GetEntities<CharacterEntity>())
                if (character.IsParticipant)
                    result.EndCharacterList.Add(character.Id == me.Id ? result.MeCharacter : new CharacterCompleteInfo(character));
            RunSafely(() => world.GameComplete(result));
        }
        foreach (var character in GetEntities<CharacterEntity>().ToArray())
            RunSafely(() => character.WorldObject?.DoAction(new StatusActionEntity { Time = -1, ActionType = MyActionType.GameEnd }));
        // One of them leads to the result.
        foreach (var listener in Delegate.EnumerateInvocationList(OnGameComplete)) RunSafely(() => listener(winFaction));
    }

    public void FireWaitCountdown() => OnWaitCountdown?.Invoke();
    public void FireWaitCountdownEnd() => OnWaitCountdownEnd?.Invoke();
    public void FireGameStart() => OnGameStart?.Invoke();
    public void FireAfterGameStart() => OnAfterGameStart?.Invoke();
    public void FireDamage(IWorldObject target, IWorldObject? source, int damageValue) => OnDamage?.Invoke(target, source, damageValue);
    public void FireHit(int sourceId, int targetId, int skillId, int skillClassId, int hitIndex, Vector3 pos, Vector3 dir,
        int damageValue, List<ActionEntity?> actionList, long hitTime) =>
        OnHit?.Invoke(sourceId, targetId, skillId, skillClassId, hitIndex, pos, dir, damageValue, actionList, hitTime);
    public void FireCharacterDie(IWorldObject character, IWorldObject? killer) => OnCharacterDie?.Invoke(character, killer);
    public void FireBeforeAddEntity(GameEntity entity) => OnBeforeAddEntity?.Invoke(entity);
    public void FireAddEntity(GameEntity entity) => OnAddEntity?.Invoke(entity);
    public void FireRemoveEntity(int id) => OnRemoveEntity?.Invoke(id);
    public void FireAfterRemoveEntity(int id) => OnAfterRemoveEntity?.Invoke(id);

    public virtual void ClearListener()
    {
        OnAddEntity = null;
        OnGameComplete = OnRemoveEntity = null;
        OnDamage = null;
        OnHit = null;
        OnCharacterDie = null;
        FactionScoreRecorder.ClearListener();
        PlayerKillRecorder.ClearListener();
    }

    public override void Fields(Serializer w)
    {
        var classId = w.IsReading ? 0 : Info.ClassId;
        w.UInt16(ref classId);
        if (w.IsReading) Info = GameManager.Instance.GetGameInfo(classId) ?? throw new WireException($"the mode {classId} is unknown");
        w.Int32(ref Id);
        w.Bool(ref IsPrivate);
        w.Int64(ref WaitCountTime);
        w.Bool(ref Started);
        w.Int64(ref StartTime);
        w.RequiredRecord(ref PlayerKillRecorder);
        w.RequiredRecord(ref FactionScoreRecorder);
        if (w.IsReading) FactionScoreRecorder.Info = Info.FactionScoreInfo;
        if (!Info.EnableGridTerrain) return;
        w.RequiredRecord(ref GridTerrain);
        if (!w.IsReading) return;
        GridTerrain.Info = GameManager.Instance.GetGameGridTerrainInfo(classId)
            ?? throw new WireException($"the mode {classId} has no terrain settings");
        GridTerrain.GroundHeight = Info.GroundHeight;
    }

    static void RunSafely(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            LogUtils.Error(e);
        }
    }
}

using System.Numerics;
using System.Reflection;

namespace Common;

/// <summary>
/// A match with its entities, scores, terrain and events. The record that the server sends at the start is also the live model. Messages
/// that arrive before <see cref="Apply"/> are delayed until then.
/// </summary>
public class Game : MySerializable
{
    public delegate void DamageEvent(IWorldObject target, IWorldObject? source, int damageValue);
    public delegate void HitEvent(int sourceId, int targetId, int skillId, int skillClassId, int hitIndex,
        Vector3 pos, Vector3 dir, int damageValue, List<ActionEntity?> actionList, long hitTime);
    public delegate void CharacterDieEvent(IWorldObject character, IWorldObject? killer);

    uint navMask;

    public event Action? OnNavMaskUpdated, OnWaitCountdown, OnWaitCountdownEnd, OnGameStart, OnAfterGameStart;
    /// <summary>Passes the faction that won.</summary>
    public event Action<int>? OnGameComplete;
    public event DamageEvent? OnDamage;
    public event HitEvent? OnHit;
    public event CharacterDieEvent? OnCharacterDie;
    public event Action<GameEntity>? OnBeforeAddEntity, OnAddEntity;
    /// <summary>Passes the entity's id.</summary>
    public event Action<int>? OnRemoveEntity, OnAfterRemoveEntity;

    /// <summary>The settings of the mode.</summary>
    public GameInfo Info;
    public int Id;
    public Dictionary<int, GameEntity> EntityDict = [];
    public bool IsPrivate;
    /// <summary>Time at which the countdown to the start began; 0 if there is none.</summary>
    public long WaitCountTime;
    public bool Started;
    public long StartTime;
    public PlayerKillRecorder PlayerKillRecorder = new();
    public FactionScore FactionScoreRecorder = new();
    /// <summary>Null if the mode has no terrain.</summary>
    public GameGridTerrain? GridTerrain;
    /// <summary>Whether the match is over.</summary>
    public bool End;
    /// <summary>Whether the world displays the match.</summary>
    public bool Applyed;

    /// <summary>
    /// Start time of the current phase. Depending on the mode, this is when a faction collected enough to win, when the shops opened, or
    /// when the round began. 0 if unknown.
    /// </summary>
    public long PhaseStartTime;
    /// <summary>
    /// Start of the period in which players can change their characters. It lasts <see cref="Const.CHANGE_CHARACTER_TIMEOUT"/> seconds.
    /// </summary>
    public long ChangeCharacterTime;
    public List<Action> DelayMessageList = [];

    /// <summary>The players' seats by player id, including players whose characters are now controlled by robots. Not serialised.</summary>
    public Dictionary<int, GamePlayerInfo> Players { get; } = [];

    /// <summary>The closed navigation areas, one bit each.</summary>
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

    /// <summary>Returns the entity with an id, or null if it is gone or of another class.</summary>
    public T? Find<T>(int id) where T : GameEntity => GetEntity(id) as T;

    public bool HasEntity(int id) => EntityDict.ContainsKey(id);

    public IEnumerable<T> GetEntities<T>() where T : GameEntity => EntityDict.Values.OfType<T>();

    /// <summary>Adds an entity, whose id must not be in use yet.</summary>
    public virtual void AddEntity(GameEntity entity)
    {
        EntityDict.Add(entity.Id, entity);
        entity.Game = this;
        // Entities are serialised without the properties that the mode gives to all characters, so set them here.
        if (entity is CharacterEntity character) character.GamePropDict = Info.PropDict;
    }

    public virtual void RemoveEntity(int id) => EntityDict.Remove(id);

    /// <summary>
    /// Returns the mode's recorder of a given type, such as its <see cref="PlayerStarRecorder"/>, or null if it has none.
    /// </summary>
    public T? GetPart<T>() where T : class
    {
        foreach (var field in GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.FieldType == typeof(T)) return field.GetValue(this) as T;
        return null;
    }

    /// <summary>
    /// Returns the remaining seconds for which a faction must keep its collected items in order to win, rounded.
    /// </summary>
    /// <param name="delay">The total number of seconds.</param>
    public int GetHoldSecondsLeft(float delay)
    {
        if (PhaseStartTime == 0) return (int)delay;
        var heldSeconds = TimeManager.Instance.CalcTimeElapsed(PhaseStartTime);
        return (int)MathF.Round(MathF.Max(0, delay - heldSeconds));
    }

    /// <summary>Delays a message until the world displays the match.</summary>
    public void AddDelayMessage(Action message) => DelayMessageList.Add(message);

    /// <summary>
    /// Displays a received match: gives each entity its object, removes all other objects, creates the terrain, updates the objects to the
    /// state of the entities and handles the waiting messages. An error is logged and doesn't stop the rest.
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
        if (world.GetObject(entity.Id) is { } existing)
        {
            if (existing.ClassId == entity.Info.ClassId)
            {
                (existing.Entity, entity.WorldObject) = (entity, existing);
                existing.DoStart();
                return;
            }
            world.DestroyGameObject(entity.Id, immediate: false);
        }
        if (entity.Info.EntityType == EntityType.Character) world.LoadCharacter(entity.Info.ClassId);
        world.InstantiateGameObject(entity);
    }

    /// <summary>Ends the match: passes the local player's result to the world, stops all characters and notifies the listeners.</summary>
    public void GameComplete(bool win, int winFaction, Dictionary<PlayerItemType, int> awardDict, List<int> mvp,
        Dictionary<MoneyReason, int> moneyReason, int rank, int killCount)
    {
        End = true;
        if (Host.Current.World is { MainCharacterEntity: { } me } world) RunSafely(() =>
        {
            var result = new GameResult
            {
                Win = win, WinFaction = winFaction, CompleteType = Info.CompleteType, AwardDict = awardDict,
                MoneyReason = moneyReason, MeCharacter = new CharacterCompleteInfo(me), Mvp = mvp, Rank = rank, KillCount = killCount,
            };
            foreach (var character in GetEntities<CharacterEntity>())
                if (character.IsParticipant)
                    result.EndCharacterList.Add(character.Id == me.Id ? result.MeCharacter : new CharacterCompleteInfo(character));
            world.GameComplete(result);
        });
        foreach (var character in GetEntities<CharacterEntity>().ToArray())
            RunSafely(() => character.WorldObject?.DoAction(new StatusActionEntity { Time = -1, ActionType = MyActionType.GameEnd }));
        // One of the listeners opens the result screen, so an error in another one must not stop it.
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

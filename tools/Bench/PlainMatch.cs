/*
 * Copies the state at the start of a match into classes that have only public fields, which
 * MemoryPack can serialize. PlainMatch.Of is the way in: it creates a score for each recorded
 * character and hands each entity to PlainEntity.Of, which picks a subclass and converts actions
 * through PlainAction.Of. Fields that these methods don't set keep their defaults, but are still
 * part of the serialized data. MemoryPack stores fields by their order and without names, so
 * moving, adding or retyping one changes the format.
 */
using System.Numerics;
using Common;
using MemoryPack;

namespace Bench;

/// <summary>The data of the messages with which a match begins, as plain classes for MemoryPack.</summary>
[MemoryPackable]
partial class PlainMatch
{
    public long Now;
    public int Handle, ClassId, Id, Faction;
    public bool IsObserve, IsPrivate, Started;
    public long WaitCountTime, StartTime;
    /// <summary>
    /// The key is the character's ID, which the score repeats in CharacterId.
    /// </summary>
    public Dictionary<int, PlainScore> Scores = [];
    public Dictionary<int, int> FactionScores = [];
    public List<PlainEntity> Entities = [];

    /// <summary>
    /// Both the game and each entity in the list must be there, because a null among them throws.
    /// </summary>
    public static PlainMatch Of(GameStartMsg start, EntityListAppearMsg entities)
    {
        var game = start.TargetGame!;
        return new()
        {
            Id = game.Id, ClassId = game.Info.ClassId, StartTime = game.StartTime,
            Scores = game.PlayerKillRecorder.CharacterGameDataDict.Keys.ToDictionary(id => id, id => new PlainScore { CharacterId = id }),
            Entities = [.. entities.EntityList.Select(entity => PlainEntity.Of(entity!))],
        };
    }
}

[MemoryPackable]
partial class PlainScore
{
    public int CharacterId, Faction, OnceKillCount, LastKillerId, Score;
}

[MemoryPackable]
[MemoryPackUnion(0, typeof(PlainCharacter))]
[MemoryPackUnion(1, typeof(PlainWeapon))]
[MemoryPackUnion(2, typeof(PlainItem))]
[MemoryPackUnion(3, typeof(PlainBlock))]
abstract partial class PlainEntity
{
    public int ClassId, Id;
    public Vector3 Pos;
    public Quaternion Rot;

    /// <summary>
    /// A new subclass needs a case here and a union number of its own on this class, since
    /// MemoryPack uses that number to tell which subclass follows.
    /// </summary>
    public static PlainEntity Of(GameEntity entity)
    {
        // The cases set only what is special to a type, and the fields shared by all are filled in
        // below. Characters and weapons must have an action handler. An entity of any type not
        // listed becomes a PlainBlock.
        PlainEntity plain = entity switch
        {
            CharacterEntity c => new PlainCharacter
            {
                Name = c.Name, Icon = c.Icon, PlayerID = c.PlayerID,
                PassivePropDict = c.PassivePropDict, LastSkillTimeDict = c.LastSkillTimeDict, AccessoryList = c.AccessoryList,
                Actions = [.. c.ActionHandler!.Actions.Select(PlainAction.Of)],
                Bag = [.. c.Bag.Values.Select(cell => new PlainBagCell { Index = cell.Index, Entities = cell.Entities })],
            },
            WeaponEntity w => new PlainWeapon { Actions = [.. w.ActionHandler!.Actions.Select(PlainAction.Of)] },
            ItemPassiveBuffEntity => new PlainItem(),
            _ => new PlainBlock(),
        };
        (plain.ClassId, plain.Id) = (entity.Info.ClassId, entity.Id);
        (plain.Pos, plain.Rot) = (entity.Pos, entity.Rot);
        return plain;
    }
}

[MemoryPackable]
partial class PlainCharacter : PlainEntity
{
    public int CharacterClassId, Weapon, SpareWeapon, Hp, Exp, Level, AdditionLevel, PlayerID, Faction;
    public string Name = "", Icon = "";
    public bool IsPlayer, IsRobot, IsAI, IsGM;
    public int Anger, Money, PreEnegy, WinActionId, LoseActionId, MVPActionId;
    public long PreEnegyTime;
    public List<PlainAction> Actions = [];
    public List<PlainBagCell> Bag = [];
    public Dictionary<PropType, int> PassivePropDict = [];
    public Dictionary<int, long> LastSkillTimeDict = [];
    public List<int> AccessoryList = [];
}

[MemoryPackable]
partial class PlainBagCell
{
    public int Index;
    public List<int> Entities = [];
}

[MemoryPackable]
partial class PlainWeapon : PlainEntity
{
    public List<PlainAction> Actions = [];
    public int Quality, NavMask;
    public long LastSkillTime;
    public float Cd, Scale;
}

[MemoryPackable]
partial class PlainItem : PlainEntity
{
    /// <summary>
    /// Stays null for items made by PlainEntity.Of, and MemoryPack keeps null distinct from an
    /// empty list.
    /// </summary>
    public List<PlainAction>? Actions;
    public int SourceId, Amount, AdditionMoney;
}

[MemoryPackable]
partial class PlainBlock : PlainEntity
{
    public int Hp, NavMask;
}

[MemoryPackable]
[MemoryPackUnion(0, typeof(PlainMove))]
[MemoryPackUnion(1, typeof(PlainArm))]
abstract partial class PlainAction
{
    public int Cookie, ActionType;
    public long StartTime;
    public List<int> EndInfoList = [];

    public static PlainAction Of(ActionEntity? action)
    {
        // Only moves are told apart, and any other action becomes a PlainArm with OtherId 0. A
        // null action also takes that branch, but then throws when its cookie is read.
        PlainAction plain = action is MoveActionEntity ? new PlainMove() : new PlainArm();
        (plain.Cookie, plain.ActionType) = (action!.Cookie, (int)action.ActionType);
        return plain;
    }
}

[MemoryPackable]
partial class PlainMove : PlainAction
{
    public bool UserMove, Rush;
    public Vector3 StartPos, Dir, NDir;
    public int Speed, TurnTime, Acc, Dec;
    public float StartSpd, NSpd;
}

[MemoryPackable]
partial class PlainArm : PlainAction
{
    public int OtherId;
}

using System.Numerics;
using Common;
using MemoryPack;

namespace Bench;

/// <summary>How fast records are serialised, compared with MemoryPack, and how much garbage that leaves.</summary>
sealed class WireFigures : IFigures
{
    const int Characters = 10, Entities = 200, CharacterClass = 100, ThingClass = 1000;

    public string Area => "wire";

    public IEnumerable<Figure> Measure()
    {
        foreach (var id in (int[])[CharacterClass, ThingClass])
            GameEntityManager.Instance.EntityInfoDict[id] = new EntityInfo { ClassId = id };
        GameManager.Instance.GameInfoDict[1] = new GameInfo { ClassId = 1 };

        var (start, entities) = Match();
        var plain = PlainMatch.Of(start, entities);
        byte[] startBytes = SerializeUtils.Serialize(start)!, entityBytes = SerializeUtils.Serialize(entities)!;
        var plainBytes = MemoryPackSerializer.Serialize(plain);
        var times = Bench.Measure.Microseconds(
            () => { SerializeUtils.Serialize(start); SerializeUtils.Serialize(entities); },
            () => { SerializeUtils.Deserialize(startBytes); SerializeUtils.Deserialize(entityBytes); },
            () => MemoryPackSerializer.Serialize(plain),
            () => MemoryPackSerializer.Deserialize<PlainMatch>(plainBytes));
        yield return new("wire.match.write", times[0], "µs");
        yield return new("wire.match.read", times[1], "µs");
        yield return new("wire.match.size", startBytes.Length + entityBytes.Length, "bytes");
        yield return new("wire.memorypack.write", times[2], "µs");
        yield return new("wire.memorypack.read", times[3], "µs");
        yield return new("wire.memorypack.size", plainBytes.Length, "bytes");
        yield return new("wire.match.ratio", (times[0] + times[1]) / (times[2] + times[3]), "times MemoryPack (at most 2.5)");

        var move = new MoveRequest { Dir = new Vector3(10000, 0, 0), Acc = 1, Dec = 1 };
        var moveBytes = SerializeUtils.Serialize(move)!;
        var writing = Bench.Measure.Bytes(() => SerializeUtils.Serialize(move));
        var payload = Bench.Measure.Bytes(() => _ = new byte[moveBytes.Length]);
        yield return new("wire.move.write.garbage", writing - payload, "bytes beyond the payload");
        var reading = Bench.Measure.Bytes(() => SerializeUtils.Deserialize(moveBytes));
        var record = Bench.Measure.Bytes(() => GC.KeepAlive(new MoveRequest()));
        yield return new("wire.move.read.garbage", reading - record, "bytes beyond the record");
    }

    /// <summary>Creates the records with which a match begins.</summary>
    static (GameStartMsg, EntityListAppearMsg) Match()
    {
        var game = new GameTeamNormal { Info = GameManager.Instance.GetGameInfo(1)!, Id = 7, StartTime = 1000 };
        List<GameEntity?> entities = [];
        for (var i = 0; i < Characters; i++)
        {
            game.PlayerKillRecorder.AddGameData(new CharacterGameData { CharacterId = i, Faction = i % 2 });
            entities.Add(new CharacterEntity
            {
                Info = GameEntityManager.Instance.GetEntityInfo(CharacterClass)!,
                Id = i, Pos = new Vector3(i, 0, 1.5f), Rot = Quaternion.Identity,
                Name = $"Player {i}", Icon = "PlayerIcon/pi0", PlayerID = 1000 + i, Faction = i % 2, IsPlayer = true,
                ActionHandler = new ActionHandlerCharacter
                {
                    Actions = [new MoveActionEntity { Cookie = i, Dir = Vector3.UnitZ }, new ArmWeaponActionEntity { Cookie = i + 1 }],
                },
                Bag = { [0] = new BagCell { Index = 0, Entities = [5, 6] } },
                PassivePropDict = { [PropType.MaxHp] = 100, [PropType.Speed] = 20 },
                LastSkillTimeDict = { [1] = 500, [2] = 600, [3] = 700 },
                AccessoryList = [11, 12],
            });
        }
        for (var i = 0; i < Entities; i++)
        {
            GameEntity thing = (i % 3) switch
            {
                0 => new WeaponEntity
                {
                    Quality = 10, ActionHandler = new ActionHandlerWeapon { Actions = [new WeaponArmedActionEntity { Cookie = i }] },
                },
                1 => new ItemPassiveBuffEntity { Amount = 1 },
                _ => new FixtureBlockEntity(),
            };
            thing.Info = GameEntityManager.Instance.GetEntityInfo(ThingClass)!;
            thing.Id = 100 + i;
            (thing.Pos, thing.Rot) = (new Vector3(i, 0.25f, -i), Quaternion.Identity);
            entities.Add(thing);
        }
        return (new GameStartMsg { TargetGame = game }, new EntityListAppearMsg { EntityList = entities });
    }
}

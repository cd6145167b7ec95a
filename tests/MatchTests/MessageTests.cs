using System.Numerics;
using Client;
using Common;
using Engine;
using KeelNetClient;
using MatchTests.World;

namespace MatchTests;

/// <summary>What the client makes of the messages of a match.</summary>
public class MessageTests : MatchTest
{
    readonly List<string> told = [];

    internal static void Send<T>(GameMessageData message) where T : MsgGameBase, new()
    {
        message.NowTime = TimeManager.Instance.GetTime();
        new T().OnMessage(new NetMessage(0, data: message));
    }

    [Fact]
    public void What_comes_before_the_scene_waits_for_it_in_order_and_one_failure_stops_nothing()
    {
        Send<MsgGameAction>(new ActionMsg());
        Assert.Equal(["MsgGameBase while not in game, msg type: Common.ActionMsg"], Errors);
        Errors.Clear();

        var game = MeManager.Instance.Game = GameManager.Instance.CreateGame(10)!;
        game.OnWaitCountdown += () => told.Add($"countdown {game.WaitCountTime}");
        game.OnWaitCountdownEnd += () => told.Add($"countdown ends {game.WaitCountTime}");
        game.OnGameStart += () => told.Add("start");
        Send<MsgWaitCountDown>(new GameLongMsg { Val = 5 });
        MsgWaitCountDownEnd.OnMessage(new NetMessage(0));
        Send<MsgGameAction>(new ActionMsg { EntityId = 99, Action = new MoveActionEntity() });
        Send<MsgWaitCountDown>(new GameLongMsg { Val = 7 });
        Send<MsgGameWaitEnd>(new GameMessageData());
        Assert.Empty(told);
        Scenes.Load("Match");
        Run(3 * Frame);
        Assert.Equal(["countdown 5", "countdown ends 0", "countdown 7", "start"], told);
        Assert.Contains("Nobody with the number 99", Assert.Single(Errors));
    }

    [Fact]
    public void Things_come_and_go_and_what_cannot_be_right_is_told_and_left_out()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.OnAddEntity += entity => told.Add($"+{entity.Id}");
        Game.OnRemoveEntity += id => told.Add($"-{id}");
        Game.OnAfterRemoveEntity += id => told.Add($"gone {id}");

        var known = Me.myEntity!.Id;
        Send<MsgGameEntityListAppear>(new EntityListAppearMsg { EntityList = [Thing(301, 901), Thing(301, known), null, Thing(301, 902)] });
        Send<MsgGameEntityAppear>(new EntityAppearMsg { Entity = Thing(301, 901) });
        Assert.Equal(["+901", "+902"], told);
        Assert.Equal([$"MsgGameCreate entity already exist, id: {known}, class_id: 301", "MsgGameCreate entity already exist, id: 901, class_id: 301"], Errors);
        Assert.InRange(Vector3.Distance(new(5, 0, 5), GameObjectManager.Instance!.GetObject(902)!.Obj.Position), 0, 0.5f);
        told.Clear();
        Errors.Clear();

        Send<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901, Immediate = true });
        Send<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901 });
        Send<MsgEntityListDisappear>(new EntityListDisappearMsg { IdList = [901, 902] });
        Assert.Equal(["-901", "gone 901", "-902"], told);
        Assert.Equal(["MsgGameDestroy entity not exist, id: 901"], Errors);
        Errors.Clear();

        // A class that can't be shown can be removed all the same.
        Send<MsgGameEntityAppear>(new EntityAppearMsg { Entity = Thing(515, 903) });
        Send<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 903 });
        Assert.False(Game.HasEntity(903));
    }

    [Fact]
    public void A_reset_takes_over_all_that_travels_but_only_from_a_record_of_the_same_kind()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (live, shown) = (Me.myCharacterEntity!, Me);
        var fresh = (CharacterEntity)live.Clone()!;
        (fresh.Pos, fresh.Name) = (new(3, 0, 4), "Somebody else");
        Send<MsgEntityListReset>(new EntityListMsg { EntityList = [Thing(301, live.Id), fresh, Thing(301, 950)] });
        Assert.Same(shown, live.WorldObject);
        Assert.Equal(("Somebody else", new Vector3(3, 0, 4)), (live.Name, shown.Obj.Position with { Y = 0 }));
        Assert.Equal(2, Errors.Count);

        Send<MsgFixPosRot>(new FixPosRotMsg { EntityId = live.Id, Pos = new(1, 0, 1), Rot = Base.Space.Rotation(0, 90, 0) });
        Assert.Equal(new(1, 0, 1), shown.Obj.Position with { Y = 0 });
        Assert.InRange(Vector3.Dot(shown.Obj.Forward, Vector3.UnitX), 0.999f, 1.001f);
    }

    [Fact]
    public void Actions_start_and_end_on_those_who_are_there()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (toy, agent) = (Toy(1), Toy(1).myActionAgent);
        var walk = Walk(toy, Vector3.UnitX);
        Send<MsgActionList>(new ActionListMsg { EntityIdList = [99, toy.myEntity!.Id], ActionList = [null, walk] });
        Assert.True(agent.IsCurrentMove);
        Assert.Equal(["MsgActionList entity not found"], Errors);
        Send<MsgGameActionEnd>(new ActionEndMsg { EntityId = toy.myEntity.Id, EndInfo = new MoveActionEndInfo { Cookie = walk.Cookie + 1 } });
        Assert.True(agent.IsCurrentMove);
        Send<MsgGameActionEndList>(new ActionEndListMsg { EntityId = toy.myEntity.Id, EndInfoList = [null, new MoveActionEndInfo { Cookie = walk.Cookie, Rot = toy.Obj.Rotation }] });
        Assert.False(agent.IsCurrentMove);
        Send<MsgGameActionEnd>(new ActionEndMsg { EntityId = 99, EndInfo = new ActionEndInfo() });
        Assert.Single(Errors);
    }

    [Fact]
    public void What_is_counted_goes_into_the_match_and_what_its_mode_does_not_count_is_passed_over()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.FactionScoreRecorder.OnFactionScoreUpdated += (side, score) => told.Add($"side {side}: {score}");
        Game.PlayerKillRecorder.OnGameDataUpdated += (before, after) => told.Add($"{before.KillCount} to {after.KillCount}");
        Send<MsgFactionScoreUpdate>(new FactionScoreUpdateMsg { Faction = 1, Score = 4 });
        Send<MsgGameDataAdd>(new GameDataAddMsg { CharacterGameData = new() { CharacterId = 77 } });
        Send<MsgGameDataUpdate>(new GameDataUpdateMsg { CharacterGameDataList = [new() { CharacterId = 77, KillCount = 2 }] });
        Send<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = new() { CharacterId = 77 } });
        Assert.Equal(["side 1: 4", "0 to 2"], told);
        Send<MsgGameDataRemove>(new GameDataRemoveMsg { CharacterId = 77 });
        Assert.Null(Game.PlayerKillRecorder.GetGameData(77));

        Send<MsgGameCharacterAIStateUpdate>(new CharacterAIStateUpdateMsg { CharacterId = Toy(1).myEntity!.Id, IsAI = true });
        Assert.True(Toy(1).myCharacterEntity!.IsAI);
        // The table of scores has no name for somebody who isn't there.
        Assert.Equal(["character not exist;"], Errors.Distinct());
    }

    [Fact]
    public void Terrain_is_laid_with_the_match_and_changes_what_one_walks_on()
    {
        var (pond, path) = (new Vector3(1, 0, 1), new Vector3(2, 0, 1));
        Enter(Vector3.Zero, new(2, 0, 3));
        var terrain = Game.GridTerrain = new GameGridTerrain { Info = GameManager.Instance.GetGameGridTerrainInfo(Game.Info.ClassId)! };
        var (first, second) = (terrain.Vector2Grid(pond), terrain.Vector2Grid(path));
        MsgGameGridTerrainEntityAdd.OnMessage(new NetMessage(0, data: new GridTerrainEntityListAppearMsg { NowTime = TimeManager.Instance.GetTime(), EntityList = new() { [first] = 3 } }));
        Assert.Equal(GridTerrainType.None, terrain.GetTerrainType(pond));
        terrain.Apply();
        Assert.Same(Surface.Puddle, MapView.SurfaceAt(pond));

        Send<MsgGameGridTerrainGridUpdated>(new GameGridTerrainGridUpdatedMsg { Grid = second, ClassId = 4 });
        Assert.Same(Surface.Ice, MapView.SurfaceAt(path));
        // Who stands at the edge of a hole doesn't sink into it.
        terrain.UpdateGrid(second, terrain.Info.GridTerrainTypeDict[GridTerrainType.Fall]);
        Assert.Equal(0, MapView.SurfaceAt(path).Depth);
        Send<MsgGameGridTerrainClearList>(new GameGridTerrainClearListMsg { ClearList = [first, second] });
        Assert.Empty(terrain.GridTerrainDict);
        Assert.Empty(Errors);
    }

    static GameEntity Thing(int classId, int id)
    {
        var entity = GameEntityManager.Instance.CreateGameEntity(classId)!;
        (entity.Id, entity.Pos, entity.Rot) = (id, new(5, 0, 5), Quaternion.Identity);
        if (entity is ActingEntity acting) acting.ActionHandler = new ActionHandlerWeapon();
        return entity;
    }
}

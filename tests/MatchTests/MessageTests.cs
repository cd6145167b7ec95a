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

    [Fact]
    public void Whoever_comes_back_into_a_match_finds_the_button_of_the_device_where_he_stands()
    {
        var match = new SampleMatch { Mode = 17, Toys = [new() { ClassId = 110, Name = "Anna" }] };
        match.Enter();
        Tell<MsgShowActionBtn>(new ActionBtnMsg { BtnText = "903_memo" });
        Scenes.Load(match.Scene);
        Run(4 * Frame);
        var button = SkillPanel.Instance!.myBtnAction.Obj;
        Assert.True(button.ActiveInTree);
        Assert.Equal("Fix your friend", button.FindInChildren<Text>()!.Content);
        Tell<MsgHideActionBtn>(new GameMessageData());
        Assert.False(button.ActiveInTree);
    }

    [Fact]
    public void What_comes_before_the_scene_waits_for_it_in_order_and_one_failure_stops_nothing()
    {
        Tell<MsgGameAction>(new ActionMsg());
        Assert.Equal(["MsgGameBase while not in game, msg type: Common.ActionMsg"], Errors);
        Errors.Clear();

        var game = MeManager.Instance.Game = GameManager.Instance.CreateGame(10)!;
        game.OnWaitCountdown += () => told.Add($"countdown {game.WaitCountTime}");
        game.OnWaitCountdownEnd += () => told.Add($"countdown ends {game.WaitCountTime}");
        game.OnGameStart += () => told.Add("start");
        Tell<MsgWaitCountDown>(new GameLongMsg { Val = 5 });
        MsgWaitCountDownEnd.OnMessage(new NetMessage(0));
        Tell<MsgGameAction>(new ActionMsg { EntityId = 99, Action = new MoveActionEntity() });
        Tell<MsgWaitCountDown>(new GameLongMsg { Val = 7 });
        Tell<MsgGameWaitEnd>(new GameMessageData());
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
        Tell<MsgGameEntityListAppear>(new EntityListAppearMsg { EntityList = [Thing(301, 901), Thing(301, known), null, Thing(301, 902)] });
        Tell<MsgGameEntityAppear>(new EntityAppearMsg { Entity = Thing(301, 901) });
        Assert.Equal(["+901", "+902"], told);
        Assert.Equal(new[] { known, 901 }.Select(id => $"MsgGameCreate entity already exist, id: {id}, class_id: 301"), Errors);
        Assert.InRange(Vector3.Distance(new(5, 0, 5), GameObjectManager.Instance!.GetObject(902)!.Obj.Position), 0, 0.5f);
        told.Clear();
        Errors.Clear();

        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901, Immediate = true });
        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901 });
        Tell<MsgEntityListDisappear>(new EntityListDisappearMsg { IdList = [901, 902] });
        Assert.Equal(["-901", "gone 901", "-902"], told);
        Assert.Equal(["MsgGameDestroy entity not exist, id: 901"], Errors);
        Errors.Clear();

        // A class that can't be shown can be removed all the same.
        Tell<MsgGameEntityAppear>(new EntityAppearMsg { Entity = Thing(515, 903) });
        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 903 });
        Assert.False(Game.HasEntity(903));
    }

    [Fact]
    public void A_reset_takes_over_all_that_travels_but_only_from_a_record_of_the_same_kind()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (live, shown) = (Me.myCharacterEntity!, Me);
        var fresh = (CharacterEntity)live.Clone()!;
        (fresh.Pos, fresh.Name) = (new(3, 0, 4), "Somebody else");
        Tell<MsgEntityListReset>(new EntityListMsg { EntityList = [Thing(301, live.Id), fresh, Thing(301, 950)] });
        Assert.Same(shown, live.WorldObject);
        Assert.Equal(("Somebody else", new Vector3(3, 0, 4)), (live.Name, shown.Obj.Position with { Y = 0 }));
        Assert.Equal(2, Errors.Count);

        Tell<MsgFixPosRot>(new FixPosRotMsg { EntityId = live.Id, Pos = new(1, 0, 1), Rot = Base.Space.Rotation(0, 90, 0) });
        Assert.Equal(new(1, 0, 1), shown.Obj.Position with { Y = 0 });
        Assert.InRange(Vector3.Dot(shown.Obj.Forward, Vector3.UnitX), 0.999f, 1.001f);
    }

    [Fact]
    public void Actions_start_and_end_on_those_who_are_there()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (toy, agent) = (Toy(1), Toy(1).myActionAgent);
        var walk = Walk(toy, Vector3.UnitX);
        Tell<MsgActionList>(new ActionListMsg { EntityIdList = [99, toy.myEntity!.Id], ActionList = [null, walk] });
        Assert.True(agent.IsCurrentMove);
        Assert.Equal(["MsgActionList entity not found"], Errors);
        var another = new MoveActionEndInfo { Cookie = walk.Cookie + 1 };
        Tell<MsgGameActionEnd>(new ActionEndMsg { EntityId = toy.myEntity.Id, EndInfo = another });
        Assert.True(agent.IsCurrentMove);
        var end = new MoveActionEndInfo { Cookie = walk.Cookie, Rot = toy.Obj.Rotation };
        Tell<MsgGameActionEndList>(new ActionEndListMsg { EntityId = toy.myEntity.Id, EndInfoList = [null, end] });
        Assert.False(agent.IsCurrentMove);
        Tell<MsgGameActionEnd>(new ActionEndMsg { EntityId = 99, EndInfo = new ActionEndInfo() });
        Assert.Single(Errors);
    }

    [Fact]
    public void What_is_counted_goes_into_the_match_and_what_its_mode_does_not_count_is_passed_over()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.FactionScoreRecorder.OnFactionScoreUpdated += (side, score) => told.Add($"side {side}: {score}");
        Game.PlayerKillRecorder.OnGameDataUpdated += (before, after) => told.Add($"{before.KillCount} to {after.KillCount}");
        Tell<MsgFactionScoreUpdate>(new FactionScoreUpdateMsg { Faction = 1, Score = 4 });
        Tell<MsgGameDataAdd>(new GameDataAddMsg { CharacterGameData = new() { CharacterId = 77 } });
        Tell<MsgGameDataUpdate>(new GameDataUpdateMsg { CharacterGameDataList = [new() { CharacterId = 77, KillCount = 2 }] });
        Tell<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = new() { CharacterId = 77 } });
        Assert.Equal(["side 1: 4", "0 to 2"], told);
        Tell<MsgGameDataRemove>(new GameDataRemoveMsg { CharacterId = 77 });
        Assert.Null(Game.PlayerKillRecorder.GetGameData(77));

        Tell<MsgGameCharacterAIStateUpdate>(new CharacterAIStateUpdateMsg { CharacterId = Toy(1).myEntity!.Id, IsAI = true });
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
        var cells = new GridTerrainEntityListAppearMsg { NowTime = TimeManager.Instance.GetTime(), EntityList = new() { [first] = 3 } };
        MsgGameGridTerrainEntityAdd.OnMessage(new NetMessage(0, data: cells));
        Assert.Equal(GridTerrainType.None, terrain.GetTerrainType(pond));
        terrain.Apply();
        Assert.Same(Surface.Puddle, MapView.SurfaceAt(pond));

        Tell<MsgGameGridTerrainGridUpdated>(new GameGridTerrainGridUpdatedMsg { Grid = second, ClassId = 4 });
        Assert.Same(Surface.Ice, MapView.SurfaceAt(path));
        // Who stands at the edge of a hole doesn't sink into it.
        terrain.UpdateGrid(second, terrain.Info.GridTerrainTypeDict[GridTerrainType.Fall]);
        Assert.Equal(0, MapView.SurfaceAt(path).Depth);
        Tell<MsgGameGridTerrainClearList>(new GameGridTerrainClearListMsg { ClearList = [first, second] });
        Assert.Empty(terrain.GridTerrainDict);
        Assert.Empty(Errors);

        Game.GridTerrain = null;
        MsgGameGridTerrainEntityAdd.OnMessage(new NetMessage(0, data: cells));
        Assert.Equal(["GridTerrain NOT Exists"], Errors);
    }

    static GameEntity Thing(int classId, int id)
    {
        var entity = GameEntityManager.Instance.CreateGameEntity(classId)!;
        entity.Id = id;
        (entity.Pos, entity.Rot) = (new(5, 0, 5), Quaternion.Identity);
        if (entity is ActingEntity acting) acting.ActionHandler = new ActionHandlerWeapon();
        return entity;
    }
}

/*
 * Hands messages to the client's handlers without a server and checks the state of the match, the
 * scene and the logged errors. Receive wraps typed data for a handler, while a few tests call
 * OnMessage directly with a NetMessage. Most tests call Enter first to have a running match; the
 * two about early messages load the scene themselves, after the messages have come in. Errors
 * gathers what was logged, so a test clears it between steps when a later check expects an exact
 * list.
 */
using System.Numerics;
using Client;
using Common;
using Engine;
using KeelNetClient;
using MatchTests.World;

namespace MatchTests;

/// <summary>How the client handles the messages of a match.</summary>
public class MessageTests : MatchTest
{
    readonly List<string> events = [];

    [Fact]
    public void A_player_who_reconnects_next_to_a_device_sees_its_button()
    {
        var match = new SampleMatch { Mode = 17, Toys = [new() { ClassId = 110, Name = "Anna" }] };
        match.Enter();
        // Arrives before the scene is loaded, when there is no panel to show the button yet. The
        // handler's effect must therefore survive until the scene has run a few frames. The text
        // sent is a key, and the button shows the words found for it.
        Receive<MsgShowActionBtn>(new ActionBtnMsg { BtnText = "903_memo" });
        Scenes.Load(match.Scene);
        Run(4 * Frame);
        var button = SkillPanel.Instance!.myBtnAction.Obj;
        Assert.True(button.ActiveInTree);
        Assert.Equal("Fix your friend", button.FindInChildren<Text>()!.Content);
        Receive<MsgHideActionBtn>(new GameMessageData());
        Assert.False(button.ActiveInTree);
    }

    [Fact]
    public void Early_messages_wait_for_the_scene_in_order_and_a_failure_does_not_stop_the_rest()
    {
        // Without a game there is nothing to wait for, so the message is logged as an error and
        // dropped. The same kind of message is kept further down, once a game exists whose scene
        // isn't loaded.
        Receive<MsgGameAction>(new ActionMsg());
        Assert.Equal(["MsgGameBase while not in game, msg type: Common.ActionMsg"], Errors);
        Errors.Clear();

        var game = MeManager.Instance.Game = GameManager.Instance.CreateGame(10)!;
        game.OnWaitCountdown += () => events.Add($"countdown {game.WaitCountTime}");
        game.OnWaitCountdownEnd += () => events.Add($"countdown ends {game.WaitCountTime}");
        game.OnGameStart += () => events.Add("start");
        Receive<MsgWaitCountDown>(new GameLongMsg { Val = 5 });
        MsgWaitCountDownEnd.OnMessage(new NetMessage(0));
        // Fails on purpose in the middle of the queue, as there is no entity 99. The second
        // countdown and the start come after it, so their events show that the queue went on.
        Receive<MsgGameAction>(new ActionMsg { EntityId = 99, Action = new MoveActionEntity() });
        Receive<MsgWaitCountDown>(new GameLongMsg { Val = 7 });
        Receive<MsgGameWaitEnd>(new GameMessageData());
        // Nothing may be raised before the scene is there, although the game already exists and
        // has its listeners.
        Assert.Empty(events);
        Scenes.Load("Match");
        Run(3 * Frame);
        Assert.Equal(["countdown 5", "countdown ends 0", "countdown 7", "start"], events);
        Assert.Contains("There is no entity 99", Assert.Single(Errors));
    }

    [Fact]
    public void Entities_appear_and_disappear_and_invalid_messages_are_logged_and_ignored()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.OnAddEntity += entity => events.Add($"+{entity.Id}");
        Game.OnRemoveEntity += id => events.Add($"-{id}");
        Game.OnAfterRemoveEntity += id => events.Add($"gone {id}");

        var known = Me.myEntity!.Id;
        // Holds a new entity, one whose id is taken, a null and another new one. The taken id
        // costs an error and the null is skipped silently, and neither keeps 902 from being added.
        Receive<MsgGameEntityListAppear>(
            new EntityListAppearMsg { EntityList = [MakeEntity(301, 901), MakeEntity(301, known), null, MakeEntity(301, 902)] });
        // The same id once more, now in a message of its own: it gives the second error and no
        // second "+901".
        Receive<MsgGameEntityAppear>(new EntityAppearMsg { Entity = MakeEntity(301, 901) });
        Assert.Equal(["+901", "+902"], events);
        Assert.Equal(new[] { known, 901 }.Select(id => $"MsgGameCreate entity already exist, id: {id}, class_id: 301"), Errors);
        Assert.InRange(Vector3.Distance(new(5, 0, 5), GameObjectManager.Instance!.GetObject(902)!.Obj.Position), 0, 0.5f);
        events.Clear();
        Errors.Clear();

        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901, Immediate = true });
        // 901 is already gone here and again in the list below, yet one error is expected for the
        // two. The list must still go on to 902.
        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 901 });
        Receive<MsgEntityListDisappear>(new EntityListDisappearMsg { IdList = [901, 902] });
        // The immediate removal raises both events at once. 902 is removed without Immediate, so
        // its "gone" is not expected yet.
        Assert.Equal(["-901", "gone 901", "-902"], events);
        Assert.Equal(["MsgGameDestroy entity not exist, id: 901"], Errors);
        Errors.Clear();

        // An entity whose class can't be shown can still be removed.
        Receive<MsgGameEntityAppear>(new EntityAppearMsg { Entity = MakeEntity(515, 903) });
        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = 903 });
        Assert.False(Game.HasEntity(903));
    }

    [Fact]
    public void A_reset_updates_all_serialized_fields_but_only_from_an_entity_of_the_same_class()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (live, shown) = (Me.myCharacterEntity!, Me);
        // A clone has the same class and id as the live entity, so it is accepted as its new
        // state. The name and position are changed to make the copying visible.
        var fresh = (CharacterEntity)live.Clone()!;
        (fresh.Pos, fresh.Name) = (new(3, 0, 4), "Somebody else");
        // Of the three, just the clone fits: the first has the toy's id but another class, and 950
        // is unknown. These two account for the two errors below.
        Receive<MsgEntityListReset>(new EntityListMsg { EntityList = [MakeEntity(301, live.Id), fresh, MakeEntity(301, 950)] });
        // The values are copied into the existing entity, which must keep its link to the object
        // in the scene, as a replaced one would lose it.
        Assert.Same(shown, live.WorldObject);
        Assert.Equal(("Somebody else", new Vector3(3, 0, 4)), (live.Name, shown.Obj.Position with { Y = 0 }));
        Assert.Equal(2, Errors.Count);

        // A turn of 90 degrees about the vertical axis makes the toy face along positive X, which
        // the dot product checks with a little room for rounding.
        Receive<MsgFixPosRot>(new FixPosRotMsg { EntityId = live.Id, Pos = new(1, 0, 1), Rot = Base.Space.Rotation(0, 90, 0) });
        Assert.Equal(new(1, 0, 1), shown.Obj.Position with { Y = 0 });
        Assert.InRange(Vector3.Dot(shown.Obj.Forward, Vector3.UnitX), 0.999f, 1.001f);
    }

    [Fact]
    public void Actions_start_and_end_only_on_entities_that_exist()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var (toy, agent) = (Toy(1), Toy(1).myActionAgent);
        var walk = Walk(toy, Vector3.UnitX);
        // The two lists are matched by position: 99 goes with the null and the toy with the walk.
        // The unknown entity is logged and the walk after it still starts.
        Receive<MsgActionList>(new ActionListMsg { EntityIdList = [99, toy.myEntity!.Id], ActionList = [null, walk] });
        Assert.True(agent.IsCurrentMove);
        Assert.Equal(["MsgActionList entity not found"], Errors);
        // An end applies to the action whose cookie it carries. One that is off by one must leave
        // the walk running, or a late end could stop a newer action.
        var another = new MoveActionEndInfo { Cookie = walk.Cookie + 1 };
        Receive<MsgGameActionEnd>(new ActionEndMsg { EntityId = toy.myEntity.Id, EndInfo = another });
        Assert.True(agent.IsCurrentMove);
        var end = new MoveActionEndInfo { Cookie = walk.Cookie, Rot = toy.Obj.Rotation };
        Receive<MsgGameActionEndList>(new ActionEndListMsg { EntityId = toy.myEntity.Id, EndInfoList = [null, end] });
        Assert.False(agent.IsCurrentMove);
        // An end for an unknown entity is ignored without a log entry: the single error is still
        // the one from the start of the test.
        Receive<MsgGameActionEnd>(new ActionEndMsg { EntityId = 99, EndInfo = new ActionEndInfo() });
        Assert.Single(Errors);
    }

    [Fact]
    public void Scores_are_stored_in_the_match_and_those_that_its_mode_does_not_count_are_ignored()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.FactionScoreRecorder.OnFactionScoreUpdated += (side, score) => events.Add($"side {side}: {score}");
        Game.PlayerKillRecorder.OnGameDataUpdated += (before, after) => events.Add($"{before.KillCount} to {after.KillCount}");
        Receive<MsgFactionScoreUpdate>(new FactionScoreUpdateMsg { Faction = 1, Score = 4 });
        Receive<MsgGameDataAdd>(new GameDataAddMsg { CharacterGameData = new() { CharacterId = 77 } });
        Receive<MsgGameDataUpdate>(new GameDataUpdateMsg { CharacterGameDataList = [new() { CharacterId = 77, KillCount = 2 }] });
        // This mode keeps no star data, so the message must leave neither an event nor an error of
        // its own.
        Receive<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = new() { CharacterId = 77 } });
        Assert.Equal(["side 1: 4", "0 to 2"], events);
        Receive<MsgGameDataRemove>(new GameDataRemoveMsg { CharacterId = 77 });
        Assert.Null(Game.PlayerKillRecorder.GetGameData(77));

        Receive<MsgGameCharacterAIStateUpdate>(new CharacterAIStateUpdateMsg { CharacterId = Toy(1).myEntity!.Id, IsAI = true });
        Assert.True(Toy(1).myCharacterEntity!.IsAI);
        // The score table finds no name for a character that doesn't exist.
        Assert.Equal(["character not exist;"], Errors.Distinct());
    }

    [Fact]
    public void Terrain_is_laid_when_the_match_is_applied_and_changes_the_surface()
    {
        var (pond, path) = (new Vector3(1, 0, 1), new Vector3(2, 0, 1));
        Enter(Vector3.Zero, new(2, 0, 3));
        var terrain = Game.GridTerrain = new GameGridTerrain { Info = GameManager.Instance.GetGameGridTerrainInfo(Game.Info.ClassId)! };
        var (first, second) = (terrain.Vector2Grid(pond), terrain.Vector2Grid(path));
        var cells = new GridTerrainEntityListAppearMsg { NowTime = TimeManager.Instance.GetTime(), EntityList = new() { [first] = 3 } };
        // Stored but not yet in force: the type at the pond stays None until Apply. Later updates
        // of a cell, as with the ice, show at once.
        MsgGameGridTerrainEntityAdd.OnMessage(new NetMessage(0, data: cells));
        Assert.Equal(GridTerrainType.None, terrain.GetTerrainType(pond));
        terrain.Apply();
        Assert.Same(Surface.Puddle, MapView.SurfaceAt(pond));

        Receive<MsgGameGridTerrainGridUpdated>(new GameGridTerrainGridUpdatedMsg { Grid = second, ClassId = 4 });
        Assert.Same(Surface.Ice, MapView.SurfaceAt(path));
        // A toy at the edge of a hole doesn't sink into it.
        terrain.UpdateGrid(second, terrain.Info.GridTerrainTypeDict[GridTerrainType.Fall]);
        Assert.Equal(0, MapView.SurfaceAt(path).Depth);
        // Both cells were set by different messages, so an empty dictionary shows that clearing
        // covers either kind.
        Receive<MsgGameGridTerrainClearList>(new GameGridTerrainClearListMsg { ClearList = [first, second] });
        Assert.Empty(terrain.GridTerrainDict);
        Assert.Empty(Errors);

        // A match may have no terrain. The same message is then logged and dropped instead of
        // throwing.
        Game.GridTerrain = null;
        MsgGameGridTerrainEntityAdd.OnMessage(new NetMessage(0, data: cells));
        Assert.Equal(["GridTerrain NOT Exists"], Errors);
    }

    /// <summary>
    /// Creates an entity as a server message would carry it. The id is the caller's choice, so it
    /// can be made to clash with an existing one. The class must be known, or the result is null
    /// and the next line throws. The fixed place (5, 0, 5) is what the test of appearing entities
    /// compares with.
    /// </summary>
    static GameEntity MakeEntity(int classId, int id)
    {
        var entity = GameEntityManager.Instance.CreateGameEntity(classId)!;
        entity.Id = id;
        (entity.Pos, entity.Rot) = (new(5, 0, 5), Quaternion.Identity);
        if (entity is ActingEntity acting) acting.ActionHandler = new ActionHandlerWeapon();
        return entity;
    }
}

using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>The match scene and the registry of its objects.</summary>
public class WorldTests : MatchTest
{
    [Fact]
    public void A_match_shows_all_that_is_in_it_and_knows_who_plays()
    {
        Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 3));
        var scene = MyGame.Instance!;
        Assert.Equal((3, 2, 1), (scene.myCharacters.Count, scene.myFriendCharacters.Count, scene.myEnemyCharacters.Count));
        Assert.Equal(Game.EntityDict.Keys, GameObjectManager.Instance!.myIdList);
        Assert.All(Game.EntityDict.Values, entity => Assert.Equal(entity.Info.ClassId, entity.GameObject!.myClassId));
        Assert.Same(MeManager.MainCharacterEntity, Me.myEntity);

        // One who has changed sides meanwhile leaves the list that he came into.
        var told = new List<string>();
        scene.OnCharacterDisappear += gone => told.Add(gone.Name);
        scene.OnEnemyDisappear += gone => told.Add("enemy " + gone.Name);
        var enemy = scene.myEnemyCharacters[0];
        enemy.Faction = MeManager.Faction;
        Game.FireRemoveEntity(enemy.Id);
        Assert.Equal(["Toy 1", "enemy Toy 1"], told);
        Assert.Empty(scene.myEnemyCharacters);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_removed_object_is_told_of_while_it_is_whole_and_vanishes_after_its_time()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var registry = GameObjectManager.Instance!;
        var toy = Toy(1);
        var told = new List<string>();
        registry.OnObjectRemoved += obj => told.Add($"out {obj.myDestroying}");
        toy.OnRemove += obj => told.Add($"removed {obj.myDestroying}");
        toy.OnDestroyEvent += _ => told.Add("gone");
        toy.myActionAgent.DoAction(Walk(toy, Vector3.UnitX));
        registry.RemoveGameObject(toy.myEntity!.Id, immediate: false);
        Assert.Null(registry.GetObject(toy.myEntity.Id));
        Assert.Equal(["out False", "removed True"], told);
        Run(1.9);
        Assert.True(toy.IsAlive());
        Run(0.2);
        Assert.Equal("gone", told[^1]);
        Assert.Throws<InvalidOperationException>(() => registry.RemoveGameObject(toy.myEntity.Id, immediate: true));
    }

    [Fact]
    public void A_class_without_a_template_is_told_of_once()
    {
        Enter(Vector3.Zero);
        // All that the game knows has one.
        var known = GameEntityManager.Instance.EntityInfoDict;
        known[9999] = new EntityInfo { ClassId = 9999, EntityType = (EntityType)9999 };
        Assert.Null(GameObjectManager.Instance!.InstantiteModel(9999, default, default));
        Assert.Null(GameObjectManager.Instance.InstantiteModel(9999, default, default));
        known.Remove(9999);
        Assert.Equal(["Un supported entityType: 9999", "load object failed!!!9999"], Errors);
    }

    [Fact]
    public void Five_kinds_of_toys_that_have_left_are_let_go_of_together()
    {
        int[] kinds = [110, 100, 120, 130, 140, 150, 160];
        EnterSample(new SampleMatch { Mode = 10, Toys = [.. kinds.Select((kind, i) => new SampleMatch.Toy { ClassId = kind, Pos = new(i, 0, 1) })] });
        var preloader = PreloadManager.Instance!;
        foreach (var kind in kinds[1..5]) Leave(kind);
        Assert.Equal((4, 7), (preloader.ToUnloadCharacters.Count, preloader.LoadedCharacters.Count));
        // Somebody else comes with one of them.
        preloader.LoadCharacter(100);
        Leave(150);
        Leave(160);
        Assert.Equal([110, 100], preloader.LoadedCharacters);

        void Leave(int kind)
        {
            var toy = Game.GetEntities<CharacterEntity>().Single(toy => toy.Info.ClassId == kind);
            Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = toy.Id, Immediate = true });
            Run(2 * Frame);
        }
    }

    [Fact]
    public void Coming_and_going_leaves_nothing_behind()
    {
        void Visit()
        {
            Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 3), new(4, 0, 3));
            Me.myMoveAgent.Move(false, Vector3.Zero, Vector3.UnitX, 10000, 0, -1);
            Run(0.5);
            MeManager.Instance.ResetGame();
            Scenes.Load("Splash");
            Run(2 * Frame);
        }

        (int, long) Left()
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            return (Scenes.All().Count(), GC.GetTotalMemory(true));
        }

        for (var i = 0; i < 3; i++) Visit();
        var (objects, bytes) = Left();
        for (var i = 0; i < 8; i++) Visit();
        var (objectsNow, bytesNow) = Left();
        Assert.Equal(objects, objectsNow);
        Assert.True(bytesNow - bytes < 300_000, $"{(bytesNow - bytes) / 8} bytes stay from each match.");
        Assert.Empty(Errors);
    }
}

/*
 * Checks the match scene and GameObjectManager, the registry that links entities to their objects:
 * who is listed, what is reported on removal, when objects and assets go, and what remains after
 * many matches. Tests enter a match through inherited helpers, then remove entities through the
 * game, by a message or directly in the registry. Events are gathered in lists, so that their
 * order is checked along with their content.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>The match scene and the registry of its objects.</summary>
public class WorldTests : MatchTest
{
    [Fact]
    public void A_match_shows_all_its_entities_and_knows_friends_and_enemies()
    {
        Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 3));
        var scene = MyGame.Instance!;
        Assert.Equal((3, 2, 1), (scene.myCharacters.Count, scene.myFriendCharacters.Count, scene.myEnemyCharacters.Count));
        Assert.Equal(Game.EntityDict.Keys, GameObjectManager.Instance!.myIdList);
        Assert.All(Game.EntityDict.Values, entity => Assert.Equal(entity.Info.ClassId, entity.GameObject!.myClassId));
        Assert.Same(MeManager.MainCharacterEntity, Me.myEntity);

        // A toy that has changed sides meanwhile still leaves the list that it was added to.
        var events = new List<string>();
        scene.OnCharacterDisappear += gone => events.Add(gone.Name);
        scene.OnEnemyDisappear += gone => events.Add("enemy " + gone.Name);
        var enemy = scene.myEnemyCharacters[0];
        // The side changes before the removal. If the lists were chosen by the current faction,
        // the toy would be sought among the friends and stay among the enemies.
        enemy.Faction = MeManager.Faction;
        Game.FireRemoveEntity(enemy.Id);
        Assert.Equal(["Toy 1", "enemy Toy 1"], events);
        Assert.Empty(scene.myEnemyCharacters);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_removed_object_is_reported_while_it_is_intact_and_destroyed_later()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var registry = GameObjectManager.Instance!;
        var toy = Toy(1);
        var events = new List<string>();
        registry.OnObjectRemoved += obj => events.Add($"out {obj.myDestroying}");
        toy.OnRemove += obj => events.Add($"removed {obj.myDestroying}");
        toy.OnDestroyEvent += _ => events.Add("gone");
        // The toy is removed in the middle of a walk, so an action is still running at that
        // moment.
        toy.myActionAgent.DoAction(Walk(toy, Vector3.UnitX));
        registry.RemoveGameObject(toy.myEntity!.Id, immediate: false);
        Assert.Null(registry.GetObject(toy.myEntity.Id));
        // The registry reports first, before the toy is marked as being destroyed. The toy's own
        // event follows with the mark set.
        Assert.Equal(["out False", "removed True"], events);
        // The object outlives its removal by about two seconds: alive after 1.9, gone after 2.1.
        Run(1.9);
        Assert.True(toy.IsAlive());
        Run(0.2);
        Assert.Equal("gone", events[^1]);
        // The number is free since the first removal, and removing it again is an error, not a
        // silent success.
        Assert.Throws<InvalidOperationException>(() => registry.RemoveGameObject(toy.myEntity.Id, immediate: true));
    }

    [Fact]
    public void A_class_without_a_template_is_reported_once()
    {
        Enter(Vector3.Zero);
        // All classes of the game have a template, so this takes an invented one.
        var known = GameEntityManager.Instance.EntityInfoDict;
        known[9999] = new EntityInfo { ClassId = 9999, EntityType = (EntityType)9999 };
        Assert.Null(GameObjectManager.Instance!.InstantiteModel(9999, default, default));
        // The second attempt also returns null but must add no error. Both messages come from the
        // first.
        Assert.Null(GameObjectManager.Instance.InstantiteModel(9999, default, default));
        // The table belongs to a singleton, so the invented class would otherwise remain for later
        // tests.
        known.Remove(9999);
        Assert.Equal(["Un supported entityType: 9999", "load object failed!!!9999"], Errors);
    }

    [Fact]
    public void Assets_of_toys_that_have_left_are_unloaded_five_classes_at_a_time()
    {
        // The player's own class 110 comes first and never leaves. Four others leave, and nothing
        // is unloaded yet. Loading 100 again takes it off the waiting list, which leaves three.
        // With 150 and 160 there are five, so 120, 130, 140, 150 and 160 are unloaded together and
        // 110 and 100 remain.
        int[] kinds = [110, 100, 120, 130, 140, 150, 160];
        EnterSample(new SampleMatch
        {
            Mode = 10, Toys = [.. kinds.Select((kind, i) => new SampleMatch.Toy { ClassId = kind, Pos = new(i, 0, 1) })]
        });
        var preloader = PreloadManager.Instance!;
        foreach (var kind in kinds[1..5]) Leave(kind);
        Assert.Equal((4, 7), (preloader.ToUnloadCharacters.Count, preloader.LoadedCharacters.Count));
        // Another toy of one of these classes joins.
        preloader.LoadCharacter(100);
        Leave(150);
        Leave(160);
        Assert.Equal([110, 100], preloader.LoadedCharacters);

        void Leave(int kind)
        {
            var toy = Game.GetEntities<CharacterEntity>().Single(toy => toy.Info.ClassId == kind);
            Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = toy.Id, Immediate = true });
            Run(2 * Frame);
        }
    }

    [Fact]
    public void Repeated_matches_leak_neither_objects_nor_memory()
    {
        void Visit()
        {
            Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 3), new(4, 0, 3));
            // A toy in motion gives the match some running state that has to be cleaned up.
            Me.myMoveAgent.Move(false, Vector3.Zero, Vector3.UnitX, 10000, 0, -1);
            Run(0.5);
            MeManager.Instance.ResetGame();
            Scenes.Load("Splash");
            Run(2 * Frame);
        }

        (int, long) Measure()
        {
            GC.Collect();
            // Finalizers may release further objects, which the forced collection in
            // GetTotalMemory then picks up.
            GC.WaitForPendingFinalizers();
            return (Scenes.All().Count(), GC.GetTotalMemory(true));
        }

        // Caches fill during the first matches of the process.
        for (var i = 0; i < 8; i++) Visit();
        var (objects, bytes) = Measure();
        for (var i = 0; i < 8; i++) Visit();
        var (objectsNow, bytesNow) = Measure();
        Assert.Equal(objects, objectsNow);
        // Objects must match exactly, but memory varies a little. The limit allows 300000 / 8 =
        // 37500 bytes for each match.
        Assert.True(bytesNow - bytes < 300_000, $"{(bytesNow - bytes) / 8} bytes stay from each match.");
        Assert.Empty(Errors);
    }
}

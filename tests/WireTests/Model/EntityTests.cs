/*
 * Checks what entities in a match share and where their kinds differ: validated positions, field
 * order, type-dependent fields, and the effect of `Apply` on world objects. `Body` gives the bytes
 * that a record writes for itself, for comparing layouts and lengths, while `RoundTrip` tests what
 * arrives on the other side. The helper `Apply` links an entity to a new world object and returns
 * the calls that the object received. The final tests cover the kits and the charge of weapons.
 */
using System.Numerics;
using Common;

namespace WireTests.Model;

public class EntityTests
{
    readonly TestMatch match = new();

    static byte[] Body(MySerializable record)
    {
        using var writer = new MyBinaryWriter();
        record.Serialize(writer);
        // Copied into an array because the writer is disposed when the method returns.
        return writer.WrittenSpan.ToArray();
    }

    static T RoundTrip<T>(T entity) where T : GameEntity => Assert.IsType<T>(entity.Clone());

    [Fact]
    public void Invalid_positions_and_rotations_are_refused()
    {
        var tree = TestClasses.Entity<FixtureEntity>(TestClasses.Tree);
        var moves = 0;
        tree.OnPosUpdated += _ => moves++;
        tree.Pos = Vector3.One;
        // Setting the same position again still raises the event, so two moves are counted; the
        // refused one adds none.
        tree.Pos = Vector3.One;
        Assert.Equal("GameEntity Pos.set, pos is nan",
            Assert.Throws<ArgumentException>(() => tree.Pos = new Vector3(0, float.PositiveInfinity, 0)).Message);
        Assert.Equal((Vector3.One, 2), (tree.Pos, moves));

        var bytes = SerializeUtils.Serialize(tree)!;
        // Overwrites one component of the rotation, which lies near the end of the record. The
        // setter then throws during reading, and `Deserialize` turns that into a log entry and
        // null.
        BitConverter.GetBytes(float.NaN).CopyTo(bytes, bytes.Length - 8);
        match.Logged.Clear();
        Assert.Null(SerializeUtils.Deserialize(bytes));
        Assert.Contains("GameEntity Rot.set, rot is nan", match.Logged[^1]);
    }

    [Fact]
    public void A_change_of_the_grid_cell_raises_one_event_until_the_listeners_are_cleared()
    {
        var tree = TestClasses.Entity<FixtureEntity>(TestClasses.Tree);
        var events = new List<(int, int)>();
        tree.OnTerrainGridUpdated += (_, old, now) => events.Add((old, now));
        // The grid starts at -1, so this assignment is no change and raises nothing; neither does
        // the second 5.
        tree.Grid = -1;
        tree.Grid = 5;
        tree.Grid = 5;
        tree.ClearListener();
        tree.Grid = 6;
        Assert.Equal([(-1, 5)], events);
    }

    [Fact]
    public void The_fields_of_an_entity_have_this_order()
    {
        var tree = TestClasses.Entity<FixtureBlockEntity>(TestClasses.Tree, 0x10203);
        tree.Pos = new Vector3(1.2345f, -1, 0);
        tree.Rot = new Quaternion(1, 0, 0, 2);
        tree.Hp = 3;
        tree.NavMask = 4;
        // The id 0x10203 is cut to 16 bits and appears as 0302. The position follows in
        // thousandths (-1 is 18FCFFFF), then the rotation with w first, and after these common
        // fields the health and the mask of the block.
        Assert.Equal("1000 0302 D204000018FCFFFF00000000 000000400000803F0000000000000000 03000000 04000000".Replace(" ", ""),
            Convert.ToHexString(Body(tree)));
    }

    [Fact]
    public void Skills_contain_only_what_their_type_needs()
    {
        // Both skills are written without extra state, so the difference in length is exactly the
        // fields that the type of the shot adds.
        Assert.Equal(12, Length(TestClasses.Shot) - Length(TestClasses.Slash));
        Assert.Equal(2, Length(TestClasses.Countdown) - Length(TestClasses.Slash));

        var skill = TestClasses.Entity<SkillEntity>(TestClasses.Countdown);
        skill.CountDown = 3;
        skill.CountDownList = [3, 2, 1];
        skill.GunDistanceScale = 5;
        var copy = RoundTrip(skill);
        // The gun scale is not sent for a countdown skill, so 5 arrives as the default 1, and the
        // missing source arrives with id 0.
        Assert.Equal((3, 1, 0), (copy.CountDown, copy.GunDistanceScale, copy.SourceInfo!.Id));
        Assert.Equal([3, 2, 1], copy.CountDownList);

        var patrol = TestClasses.Entity<PatrolSkillEntity>(TestClasses.Patrol);
        var alive = Body(patrol).Length;
        patrol.Die = true;
        // The dead patrol writes 8 more bytes than the living one, so reading depends on the flag
        // arriving first.
        Assert.Equal(8, Body(patrol).Length - alive);

        static int Length(int classId) => Body(TestClasses.Entity<SkillEntity>(classId)).Length;
    }

    [Fact]
    public void Some_weapons_arrive_as_their_base_class()
    {
        // The subclass has no identity of its own in the data: what arrives is a plain breakable
        // weapon, and a claw becomes a plain weapon.
        Assert.IsType<WeaponBreakableEntity>(TestClasses.Entity<WeaponCoverEntity>(TestClasses.Sword).Clone());
        Assert.IsType<WeaponEntity>(TestClasses.Entity<WeaponClawEntity>(TestClasses.Sword).Clone());
    }

    [Fact]
    public void Actions_of_the_wrong_class_make_an_item_fail_and_are_dropped_from_a_weapon()
    {
        var sword = TestClasses.Entity<WeaponEntity>(TestClasses.Sword);
        sword.ActionHandler = new ActionHandlerWeapon();
        // The weapon survives and just loses its handler, whereas the coin below is refused as a
        // whole.
        Assert.Null(Assert.IsType<WeaponEntity>(SerializeUtils.Deserialize(WithWrongActions(sword))).ActionHandler);
        var coin = TestClasses.Entity<ItemEntity>(TestClasses.Coin);
        coin.ActionHandler = new ActionHandlerWeapon();
        Assert.Null(SerializeUtils.Deserialize(WithWrongActions(coin)));

        static byte[] WithWrongActions(GameEntity entity)
        {
            // The list of actions is replaced by an empty bag cell, which is as long as an empty list.
            var bytes = SerializeUtils.Serialize(entity)!;
            // Offset 34 is the sum of the type number (2), the class and id (2 + 2), the position
            // (12) and the rotation (16). A new field before the actions would move it.
            new byte[] { 0x27, 0x02, 0, 0 }.CopyTo(bytes, 34);
            return bytes;
        }
    }

    [Fact]
    public void An_entity_of_an_unknown_class_keeps_its_id()
    {
        // No class 60001 is in the catalogue, so the copy has to carry the number over in an info
        // of its own.
        var strange = RoundTrip(new FixtureEntity { Info = new FixtureInfo { ClassId = 60001 }, Id = 3 });
        Assert.Equal((60001, 3), (strange.Info.ClassId, strange.Id));
    }

    [Fact]
    public void Received_entities_apply_their_state_to_their_world_objects()
    {
        Assert.Equal(["1: scale 1", "1: stand at 0", "1: do 0 actions"], Apply(TestClasses.Entity<WeaponEntity>(TestClasses.Sword)));
        Assert.Equal(["1: stand at 0", "1: show goods"], Apply(TestClasses.Entity<AutoStoreEntity>(TestClasses.Vending)));
        Assert.Equal(["1: stand at 0", "1: do 0 actions"], Apply(TestClasses.Entity<AccessoryEntity>(TestClasses.Hat)));

        var hero = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 2);
        // The wearer needs a world object too, since the hat is attached to it instead of being
        // placed at a position.
        hero.WorldObject = match.World.AddObject(2, TestClasses.Hero);
        ((TestObject)hero.WorldObject).Entity = hero;
        var hat = TestClasses.Entity<AccessoryEntity>(TestClasses.Hat);
        hat.OwnerId = 2;
        Assert.Equal("1: worn by 2", Apply(hat)[0]);

        var game = new Game { Info = GameManager.Instance.GetGameInfo(1)! };
        game.AddEntity(hero);
        var slash = TestClasses.Entity<SkillEntity>(TestClasses.Slash);
        // The source is stored as an id, so the skill needs its match to find character 2.
        slash.Game = game;
        slash.SourceInfo = new SourceInfo(2);
        Assert.Equal(["1: stand at 0", "1: cast by 2"], Apply(slash));
        Assert.Same(hero, slash.GetSourceCharacter());
    }

    string[] Apply(GameEntity entity)
    {
        entity.WorldObject = match.World.AddObject(entity.Id, entity.Info.ClassId);
        entity.Apply();
        // Taking the calls also clears them, so several entities can be applied in one test
        // without mixing their calls.
        return match.World.TakeCalls();
    }

    [Fact]
    public void Fitting_kits_change_a_weapon_until_they_are_unloaded()
    {
        var sword = TestClasses.Entity<WeaponEntity>(TestClasses.Sword);
        int[] fitting = [TestClasses.FastKit, TestClasses.SwapKit];
        // Two kits fit, 99 does not exist and is skipped without a message, the gun kit does not
        // suit a sword, and the second unique kit is refused because one is already loaded.
        sword.LoadKits([.. fitting, 99, TestClasses.GunKit, TestClasses.UniqueKit, TestClasses.SecondUniqueKit]);
        // The sword's own 500 and the 1200 from kits make 1700. `CdScale` appears among the kit
        // properties but is not merged here.
        Assert.Equal(new() { [PropType.SpeedScale] = 1700 }, sword.PropDict);
        Assert.Equal(new() { [PropType.SpeedScale] = 1200, [PropType.CdScale] = 1 }, sword.KitPropDict);
        Assert.Equal((TestClasses.Shot, true), (sword.GetSkillId(), sword.IsContinuedCast()));
        Assert.Equal(["Unsupport Kit, Kit ID:5, WeaponID:3", "Unsupport Another Unique Kit, Kit ID:4, WeaponID:3"], match.Logged);

        // Unloading must undo everything: the speed falls back to 500, and the skill and the way
        // of casting are those of the bare sword again.
        sword.UnloadKits();
        Assert.Equal(new() { [PropType.SpeedScale] = 500 }, sword.PropDict);
        Assert.Equal((TestClasses.Slash, false), (sword.GetSkillId(), sword.IsContinuedCast()));
    }

    [Fact]
    public void A_charged_weapon_recharges_with_time()
    {
        var charger = TestClasses.Entity<WeaponChargeEntity>(TestClasses.Charger);
        charger.Enegy = 100;
        charger.EnegyUpdateTime = TimeManager.Instance.GetTime();
        match.Seconds += 2;
        // Calculated from the stored energy and its time: 100 + 2 seconds * 50 = 200. A long wait
        // stops at 300.
        Assert.Equal(200, charger.CalcEnegy());
        match.Seconds += 1e6;
        Assert.Equal(300, charger.CalcEnegy());
    }
}

/*
 * Checks the rules of a character's own state: limits, events, energy, levels, properties, bag and
 * the update from received data. The constructor puts a hero into a match and calculates its
 * properties before a test subscribes to events, so `events` holds just what the test itself
 * causes. Tests usually record notifications there and compare the whole list, which also proves
 * that no further event was raised.
 */
using Common;

namespace WireTests.Model;

public class CharacterEntityTests
{
    readonly TestMatch match = new();
    readonly Game game = new() { Info = GameManager.Instance.GetGameInfo(1)! };
    readonly CharacterEntity hero = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 1);
    readonly List<object> events = [];

    public CharacterEntityTests()
    {
        game.AddEntity(hero);
        Formula.CALC_PROP(hero);
    }

    [Fact]
    public void Health_and_coins_raise_events_only_for_changes()
    {
        hero.OnHpUpdated += (_, change) => events.Add(change);
        hero.OnMoneyUpdated += character => events.Add($"{character.Money} coins");
        // Health is limited to the range from 0 to 10000: 12000 counts as +10000, setting 10000
        // again raises nothing, and -5 after 7500 counts as -7500.
        hero.SetHp(12000);
        hero.Hp = 10000;
        hero.Hp = 7500;
        hero.SetHp(-5);
        hero.Money = 5;
        hero.Money = 6;
        Assert.Equal([10000, -2500, -7500, "6 coins"], events);
    }

    /// <summary>
    /// A minimal action whose one effect is to forbid gaining anger.
    /// </summary>
    sealed class Calm : ActionEntity
    {
        public override bool StopsAnger(ActingEntity entity) => true;
    }

    [Fact]
    public void Anger_stays_within_its_limits_and_can_be_stopped()
    {
        hero.OnAngerUpdated += (_, old, now) => events.Add((old, now));
        hero.ActionHandler = new ActionHandlerCharacter();
        hero.SetAnger(0);
        hero.AddAnger(20000);
        hero.ActionHandler.Actions.Add(new Calm());
        // Blocked by `Calm`, so anger stays at 10000 and no event follows. `DecreaseAnger` is not
        // blocked and takes it to 6000.
        hero.AddAnger(-5000);
        hero.DecreaseAnger(4000);
        Assert.Equal([(0, 10000), (10000, 6000)], events);
    }

    [Fact]
    public void Energy_recovers_with_the_speed_that_applies_at_each_moment()
    {
        Assert.Equal(10000, hero.GetEnegy());
        hero.SetEnegy(0);
        match.Seconds += 2.5;
        Assert.Equal(2500, hero.GetEnegy());
        // The energy earned so far must be settled before the speed changes. 2.5 seconds at 1000
        // give 2500, and one second at 2000 makes 4500; applying the new speed to the whole time
        // would give 7000.
        hero.AddActionProp(1, new() { [PropType.EnegyRecoverSpd] = 1000 });
        match.Seconds++;
        Assert.Equal(4500, hero.GetEnegy());
        // A very long wait still ends at the maximum of 10000.
        match.Seconds += 100000;
        Assert.Equal(10000, hero.GetEnegy());
    }

    [Fact]
    public void Experience_determines_levels_and_levels_determine_properties()
    {
        hero.OnExpUpdated += (_, old, now) => events.Add((old, now));
        // Reads the attack inside the handler, so the properties must already be recalculated when
        // the level event is raised.
        hero.OnLevelUpdated += character => events.Add($"level {character.Level}, attack {character.GetProp(PropType.Attack)}");
        hero.SetExp(50);
        hero.SetExp(60);
        hero.SetExp(250);
        // An additional level changes the properties but neither `Level` nor the experience: the
        // level stays 3 while the attack falls to 2, and no event is added.
        hero.AddAdditionLevel(-1);
        Assert.Equal([(0, 50), "level 1, attack 1", (50, 60), (60, 250), "level 3, attack 3"], events);
        Assert.Equal((3, 2), (hero.Level, hero.GetProp(PropType.Attack)));
    }

    [Fact]
    public void Effects_on_a_character_change_its_properties_until_they_are_removed()
    {
        hero.OnPropUpdated += _ => events.Add("new properties");
        hero.AddActionProp(1, new() { [PropType.SpeedScale] = 5000 });
        // The scale counts in ten-thousandths on top of the base speed: 20000 * (1 + 0.5) = 30000.
        Assert.Equal(30000, hero.GetSpeed(rush: false));
        hero.AddAccessoryProp(9, new() { [PropType.SpeedScale] = 5000 });
        hero.AddPassivePropDict(new() { [PropType.SpeedScale] = 1000 });
        hero.AddPassivePropDict(new() { [PropType.SpeedScale] = 1000 });
        hero.SetWeaponProp(new() { [PropType.SpeedScale] = -2000 });
        // All sources add up, and the two passive ones do not replace each other: 5000 + 5000 +
        // 1000 + 1000 - 2000 = 10000, which doubles 20000.
        Assert.Equal(40000, hero.GetSpeed(rush: false));
        // An id can be used once until it is removed; the failed call raises no event.
        Assert.Throws<ArgumentException>(() => hero.AddActionProp(1, new() { [PropType.SpeedScale] = 5000 }));
        // An effect without properties changes nothing, so neither adding nor removing it raises
        // an event and the count stays at five.
        hero.AddActionProp(2, []);
        hero.RemoveActionProp(2);
        Assert.Equal(5, events.Count);

        hero.RemoveActionProp(1);
        hero.RemoveAccessoryProp(9);
        hero.RemoveWeaponProp();
        hero.ResetPassiveProp();
        Assert.Equal((20000, 30000, 9), (hero.GetSpeed(rush: false), hero.GetSpeed(rush: true), events.Count));
    }

    [Fact]
    public void The_bag_stacks_items_that_can_be_stacked()
    {
        hero.OnBagUpdated += (_, index) => events.Add(index);
        var potion = AddItem(TestClasses.Potion, 11);
        var second = AddItem(TestClasses.Potion, 12);
        var coin = AddItem(TestClasses.Coin, 13);
        var other = AddItem(TestClasses.Coin, 14);
        // The coins take cells 0 and 2 because they do not stack, while both potions share cell 1.
        foreach (var item in new[] { coin, potion, second, other }) hero.AddToBag(item, hero.FindBagIndex(item));
        Assert.Equal([0, 1, 1, 2], events);
        Assert.Equal([11, 12], hero.Bag[1].Entities);

        hero.RemoveInBag(1, 11);
        Assert.Equal(12, hero.SelectInBag(1));
        hero.RemoveInBag(1, 12);
        // The cell vanished with its last potion, so this repeated call does nothing and raises no
        // event.
        hero.RemoveInBag(1, 12);
        // The id 0 empties the cell although it holds coin 13.
        hero.RemoveInBag(0, 0);
        Assert.Equal([2], hero.Bag.Keys);
        Assert.Equal([1, 1, 0], events[4..]);

        // Occupies every cell with a coin, so a potion finds neither a stack nor a free cell and
        // gets -1.
        for (var i = 0; i < Const.BAG_CAPACITY; i++) hero.AddToBag(coin, i);
        Assert.Equal(-1, hero.FindBagIndex(potion));
        Assert.ThrowsAny<Exception>(() => hero.AddToBag(coin, Const.BAG_CAPACITY));
    }

    ItemEntity AddItem(int classId, int id)
    {
        var item = TestClasses.Entity<ItemEntity>(classId, id);
        game.AddEntity(item);
        return item;
    }

    [Fact]
    public void A_received_character_updates_the_existing_one()
    {
        // Has the same id as the hero but belongs to no match, like data that has just arrived.
        var fresh = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 1);
        fresh.Name = "Yolk";
        fresh.Hp = 5000;
        fresh.ActionHandler = new ActionHandlerCharacter { Actions = { new DieActionEntity { Cookie = 4 } } };
        fresh.PassivePropDict = new() { [PropType.Speed] = 3, [PropType.GunDamageScale] = 4 };
        fresh.LastSkillTimeDict[TestClasses.Slash] = 77;
        fresh.AccessoryList = [5, 6];
        fresh.Bag[3] = new BagCell { Index = 3, Entities = [8, 9] };

        hero.Hp = 10000;
        // Must be gone afterwards, which shows that the received bag replaces the old one instead
        // of being merged into it.
        hero.Bag[1] = new BagCell { Index = 1 };
        hero.OnHpUpdated += (_, change) => events.Add(change);
        hero.OnMoneyUpdated += _ => events.Add("coins");
        using var writer = new MyBinaryWriter();
        fresh.Serialize(writer);
        // Reads into the existing hero, so its listeners and its match stay in place. Health falls
        // from 10000 to 5000 and raises one event; the unchanged coins raise none.
        hero.DeSerialize(new MyBinaryReader(writer.WrittenSpan.ToArray()));

        Assert.Equal([-5000], events);
        Assert.Same(game, hero.Game);
        Assert.Equal(("Yolk", 77), (hero.Name, hero.LastSkillTimeDict[TestClasses.Slash]));
        Assert.True(hero.IsRunning(MyActionType.Die));
        Assert.Equal([3], hero.Bag.Keys);
        Assert.Equal([8, 9], hero.Bag[3].Entities);
        Assert.Equal([5, 6], hero.AccessoryList);
        // A property type above 255 would arrive as another one, so it is left out.
        Assert.Equal(new() { [PropType.Speed] = 3 }, hero.PassivePropDict);
        Assert.Contains("GunDamageScale", Assert.Single(match.Logged));
    }
}

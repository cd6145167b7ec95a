/*
 * Checks hats, bag cells, lifting and dolls in the two-player match that Duel sets up. Anna and
 * Ben are the toys in the server's game, while Toy(ben, anna) is Anna's toy as Ben's client sees
 * it, which shows that a change was also sent out. The tests change server state through
 * match.Scheduler and let world time pass before they look at the result. Players' actions go
 * through anna.Ask, whose code is 0 on success.
 */
using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>What toys wear, and what they carry in their bags.</summary>
public class BagTests : Duel
{
    [Fact]
    public void A_toy_wears_one_hat_and_loses_it_when_it_is_knocked_out()
    {
        Put(anna, middle);
        var before = Anna.GetProp(PropType.Defence);
        var saucepanHat = Give(1030);
        Assert.Equal((saucepanHat, before + 2), (Assert.Single(Anna.AccessoryList), Anna.GetProp(PropType.Defence)));
        var partyHat = Give(1033);
        // The defence is back at its first value, not 2 above it, so the saucepan's bonus left
        // together with the saucepan.
        Assert.Equal((partyHat, before), (Assert.Single(Anna.AccessoryList), Anna.GetProp(PropType.Defence)));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(saucepanHat)!), 0.5f, 2.1f);
        // The party hat brings a little surprise every 20 seconds.
        world.Run(20);
        MyActionType[] surprises = [MyActionType.Latiao, MyActionType.Scale, MyActionType.Hide];
        Assert.Contains(surprises, Anna.IsRunning);

        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        Assert.Empty(Anna.AccessoryList);
        Assert.Empty(Toy(ben, anna).AccessoryList);
        // The hat still exists after the knockout, but belongs to nobody.
        Assert.Equal(0, match.Game.Find<AccessoryEntity>(partyHat)!.OwnerId);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Items_of_the_same_kind_share_a_bag_cell_and_are_used_or_dropped_from_there()
    {
        match.Game.ChangeInfo(info => info.HasBag = true);
        Put(anna, middle);
        // Ben stands where the firework hits him at the end of the test.
        Put(ben, middle + new Vector3(4, 0, 0));
        var firework = Give(518);
        int[] food = [Give(517), Give(517)];
        // The firework is alone in cell 0, and the two pieces of food share cell 1.
        Assert.Equal([(0, 1), (1, 2)], Anna.Bag.Values.Select(cell => (cell.Index, cell.Entities.Count)));

        // A stunned toy can't light the firework, and keeps it.
        match.Scheduler.Post(() => match.Statuses.Start(21001, Anna, null));
        world.Run(0.1);
        Assert.Equal(ErrCode.ACTION_DISCARD, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 0 }).Code);
        world.Run(0.5);

        // Food isn't wasted on a healthy toy, or by a double click.
        Assert.Equal(ErrCode.ACTION_DISCARD, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 1 }).Code);
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 70));
        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 1 }).Code);
        Assert.Equal(ErrCode.ACTION_DISCARD, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 1 }).Code);
        world.Run(1.2);
        // Of 70 points of damage 10 are left, so exactly one piece of food was eaten and restored
        // 60. The piece that was picked up first is used first.
        Assert.Equal((10, food[1]), (LostHealth(Anna), Assert.Single(Anna.Bag[1].Entities)));

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = 1 }).Code);
        world.Run(0.2);
        // Dropping the last item removes the whole cell, on the other player's client too.
        Assert.False(Toy(ben, anna).Bag.ContainsKey(1));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(food[1])!), 0.5f, 1.6f);

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 0 }).Code);
        world.Run(1.5);
        Assert.Equal((DamageOf(15180), false), (LostHealth(Ben), match.Game.HasEntity(firework)));
        // An index without a cell gets an error code, even a negative one, and doesn't cause an
        // exception on the server.
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 7 }).Code);
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = -3 }).Code);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Items_that_do_not_fit_into_a_full_bag_can_replace_the_content_of_a_cell()
    {
        match.Game.ChangeInfo(info => info.HasBag = true);
        Put(anna, middle);
        // Dolls don't share cells as food does, so one per cell fills the bag and leaves the
        // firework on the floor.
        for (var cell = 0; cell < Const.BAG_CAPACITY; cell++) Give(515);
        var firework = Give(518);
        Assert.Equal([firework], GetIds(MsgType.GAME_BAG_PICKABLE_ADD));
        // A client that reconnects has to be told again.
        anna.Pushed.Clear();
        anna.Enter();
        world.Run(0.2);
        Assert.Equal([firework], GetIds(MsgType.GAME_BAG_PICKABLE_ADD));
        Assert.Equal(ErrCode.ERR_INVALID_DATA, Pick(-1));

        // Has to be read before the swap, to find out below that the replaced doll lies on the
        // floor.
        var doll = Anna.SelectInBag(3);
        Assert.Equal(0, Pick(3));
        world.Run(0.2);
        Assert.Equal(firework, Toy(ben, anna).SelectInBag(3));
        Assert.Equal([firework], GetIds(MsgType.GAME_BAG_PICKABLE_REMOVE));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(doll)!), 0.5f, 1.6f);
        // The firework is in the bag by now, so it can't be picked a second time.
        Assert.Equal(ErrCode.ENTITY_NOT_IN_BAG_PICKABLE, Pick(3));
        Assert.Empty(world.Log);

        int Pick(int cell) => anna.Ask(ReqType.GAME_BAG_PICK, new PickToBagRequest { Index = cell, EntityId = firework }).Code;
        int[] GetIds(int message) => [.. anna.Pushed.Where(push => push.Type == message).Select(push => ((GameIntMsg)push.Data!).Val)];
    }

    [Fact]
    public void Toys_can_be_lifted_and_weapons_picked_up_by_id()
    {
        // Otherwise a weapon lying nearby could be picked up where NO_PICKABLE_WEAPON is expected.
        RemoveWeapons();
        FaceOff(0.7f);
        Assert.Equal(ErrCode.ACTION_DISCARD, Lift().Code);
        match.Scheduler.Post(() => match.Statuses.Start(21004, Ben, null));
        world.Run(0.1);
        var (code, lifted) = Lift();
        // The action in the reply is that of the lifted toy and names the one who holds it, hence
        // Anna's id and not Ben's.
        Assert.Equal((0, Anna.Id), (code, ((CatchCharacterResponse)lifted!).CatchedAction!.CatchCharacterId));
        Assert.True(Toy(ben, anna).IsRunning(MyActionType.CatchCharacter));
        // Tuple elements are evaluated from left to right: the first request drops Ben, and the
        // second finds nobody held.
        Assert.Equal((0, ErrCode.NOT_CATCH_HOLD), (Ask(ReqType.GAME_DROP_CHARACTER), Ask(ReqType.GAME_DROP_CHARACTER)));

        Put(ben, middle + new Vector3(3, 0, 0));
        Assert.Equal(ErrCode.NO_PICKABLE_WEAPON, Ask(ReqType.GAME_CATCH_WEAPON));
        var pan = Spawn(301, middle + new Vector3(0, 0, 0.9f));
        world.Run(0.1);
        Assert.Equal((0, pan.Id), (Ask(ReqType.GAME_CATCH_WEAPON), Anna.Weapon));
        // A weapon in her own hand counts as owned as well.
        Assert.Equal(ErrCode.WEAPON_HAS_OWNER, anna.Ask(ReqType.GAME_PICK_SPARE_WEAPON, new PickWeaponRequest { WeaponId = pan.Id }).Code);
        Assert.Empty(world.Log);

        (int Code, ResponseData? Reply) Lift() =>
            anna.Ask(ReqType.GAME_CATCH_CHARACTER, new CatchCharacterRequest { CharacterId = Ben.Id });
        int Ask(int request) => anna.Ask(request, new GameRequestData()).Code;
    }

    [Fact]
    public void A_doll_is_knocked_out_once_in_place_of_its_owner()
    {
        Put(anna, middle);
        Give(515);
        // In the first round the doll is used up and she is left with half her health. In the
        // second, the same damage finds no doll and knocks her out.
        foreach (var expectedHp in new[] { CharacterEntity.FullHp / 2, 0 })
        {
            match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 200));
            world.Run(2.5);
            Assert.Equal(expectedHp, Toy(ben, anna).Hp);
            Assert.Equal(expectedHp == 0, Anna.IsRunning(MyActionType.Die));
            Assert.Empty(match.Game.GetEntities<ItemSubstitueEntity>());
        }
        // Two heavy hits, but one point: the knockout that the doll took doesn't score.
        Assert.Equal(1, match.Game.FactionScoreRecorder.GetFactionScore(Ben.Faction));
        Assert.Empty(world.Log);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void A_fallen_toy_drops_the_content_of_its_bag_with_the_probability_of_the_mode(float chance)
    {
        // The chances 1 and 0 make the outcome certain without a fixed random seed.
        match.Game.ChangeInfo(info => (info.HasBag, info.BagDieDropPercent) = (true, chance));
        Put(anna, middle);
        var firework = Give(518);
        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        // The bag is emptied either way. The chance only decides whether the firework survives in
        // the game.
        Assert.Equal((0, chance > 0), (Anna.Bag.Count, match.Game.HasEntity(firework)));
    }

    /// <summary>Drops an item at Anna's feet, where she picks it up.</summary>
    int Give(int classId)
    {
        // The id is returned even if the toy couldn't pick the item up, which the test with the
        // full bag relies on.
        var item = Spawn(classId, Anna.Pos);
        world.Run(0.2);
        return item.Id;
    }
}

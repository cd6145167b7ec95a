using System.Numerics;
using Common;

namespace NetTests;

/// <summary>What toys wear and carry with them.</summary>
public class BagTests : Duel
{
    [Fact]
    public void One_hat_sits_on_a_head_and_falls_off_with_its_wearer()
    {
        Put(anna, middle);
        var before = Anna.GetProp(PropType.Defence);
        var pan = Give(1030);
        Assert.Equal((pan, before + 2), (Assert.Single(Anna.AccessoryList), Anna.GetProp(PropType.Defence)));
        var party = Give(1033);
        Assert.Equal((party, before), (Assert.Single(Anna.AccessoryList), Anna.GetProp(PropType.Defence)));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(pan)!), 0.5f, 2.1f);
        // A little surprise every 20 seconds.
        world.Run(20);
        MyActionType[] surprises = [MyActionType.Latiao, MyActionType.Scale, MyActionType.Hide];
        Assert.Contains(surprises, Anna.IsRunning);

        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        Assert.Empty(Anna.AccessoryList);
        Assert.Empty(Toy(ben, anna).AccessoryList);
        Assert.Equal(0, match.Game.Find<AccessoryEntity>(party)!.OwnerId);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Things_of_a_kind_share_a_cell_and_are_used_or_dropped_from_there()
    {
        match.Game.Info.HasBag = true;
        Put(anna, middle);
        Put(ben, middle + new Vector3(4, 0, 0));
        var firework = Give(518);
        int[] food = [Give(517), Give(517)];
        Assert.Equal([(0, 1), (1, 2)], Anna.Bag.Values.Select(cell => (cell.Index, cell.Entities.Count)));

        // Whoever sees stars lights no firework, and keeps it.
        match.Scheduler.Post(() => match.Statuses.Start(21001, Anna, null));
        world.Run(0.1);
        Assert.Equal(ErrCode.ACTION_DISCARD, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 0 }).Code);
        world.Run(0.5);

        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 70));
        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 1 }).Code);
        world.Run(1.2);
        Assert.Equal((10, food[1]), (Lost(Anna), Assert.Single(Anna.Bag[1].Entities)));

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = 1 }).Code);
        world.Run(0.2);
        Assert.False(Toy(ben, anna).Bag.ContainsKey(1));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(food[1])!), 0.5f, 1.6f);

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 0 }).Code);
        world.Run(1.5);
        Assert.Equal((24, false), (Lost(Ben), match.Game.HasEntity(firework)));
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 7 }).Code);
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = -3 }).Code);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void What_a_full_bag_has_no_room_for_can_be_put_into_a_cell_by_hand()
    {
        match.Game.Info.HasBag = true;
        Put(anna, middle);
        for (var cell = 0; cell < Const.BAG_CAPACITY; cell++) Give(515);
        var firework = Give(518);
        Assert.Equal([firework], Named(MsgType.GAME_BAG_PICKABLE_ADD));
        // A new link knows nothing of it.
        anna.Pushed.Clear();
        anna.Enter();
        world.Run(0.2);
        Assert.Equal([firework], Named(MsgType.GAME_BAG_PICKABLE_ADD));
        Assert.Equal(ErrCode.ERR_INVALID_DATA, Pick(-1));

        var doll = Anna.SelectInBag(3);
        Assert.Equal(0, Pick(3));
        world.Run(0.2);
        Assert.Equal(firework, Toy(ben, anna).SelectInBag(3));
        Assert.Equal([firework], Named(MsgType.GAME_BAG_PICKABLE_REMOVE));
        Assert.InRange(Anna.DistanceTo(match.Game.GetEntity(doll)!), 0.5f, 1.6f);
        Assert.Equal(ErrCode.ENTITY_NOT_IN_BAG_PICKABLE, Pick(3));
        Assert.Empty(world.Log);

        int Pick(int cell) => anna.Ask(ReqType.GAME_BAG_PICK, new PickToBagRequest { Index = cell, EntityId = firework }).Code;
        int[] Named(int message) => [.. anna.Pushed.Where(push => push.Type == message).Select(push => ((GameIntMsg)push.Data!).Val)];
    }

    [Fact]
    public void Toys_and_weapons_are_taken_and_laid_down_by_their_names()
    {
        Tidy();
        Face(0.7f);
        Assert.Equal(ErrCode.ACTION_DISCARD, Lift().Code);
        match.Scheduler.Post(() => match.Statuses.Start(21004, Ben, null));
        world.Run(0.1);
        var (code, lifted) = Lift();
        Assert.Equal((0, Anna.Id), (code, ((CatchCharacterResponse)lifted!).CatchedAction!.CatchCharacterId));
        Assert.True(Toy(ben, anna).IsRunning(MyActionType.CatchCharacter));
        Assert.Equal((0, ErrCode.NOT_CATCH_HOLD), (Ask(ReqType.GAME_DROP_CHARACTER), Ask(ReqType.GAME_DROP_CHARACTER)));

        Put(ben, middle + new Vector3(3, 0, 0));
        Assert.Equal(ErrCode.NO_PICKABLE_WEAPON, Ask(ReqType.GAME_CATCH_WEAPON));
        var pan = Lay(301, middle + new Vector3(0, 0, 0.75f));
        world.Run(0.1);
        Assert.Equal((0, pan.Id), (Ask(ReqType.GAME_CATCH_WEAPON), Anna.Weapon));
        Assert.Equal(ErrCode.WEAPON_HAS_OWNER, anna.Ask(ReqType.GAME_PICK_SPARE_WEAPON, new PickWeaponRequest { WeaponId = pan.Id }).Code);
        Assert.Empty(world.Log);

        (int Code, ResponseData? Reply) Lift() =>
            anna.Ask(ReqType.GAME_CATCH_CHARACTER, new CatchCharacterRequest { CharacterId = Ben.Id });
        int Ask(int request) => anna.Ask(request, new GameRequestData()).Code;
    }

    [Fact]
    public void A_doll_falls_over_in_its_owners_place_once()
    {
        Put(anna, middle);
        Give(515);
        foreach (var left in new[] { CharacterEntity.FullHp / 2, 0 })
        {
            match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 200));
            world.Run(2.5);
            Assert.Equal(left, Toy(ben, anna).Hp);
            Assert.Equal(left == 0, Anna.IsRunning(MyActionType.Die));
            Assert.Empty(match.Game.GetEntities<ItemSubstitueEntity>());
        }
        Assert.Equal(1, match.Game.FactionScoreRecorder.GetFactionScore(Ben.Faction));
        Assert.Empty(world.Log);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void What_was_in_the_bag_of_a_fallen_toy_lies_there_as_often_as_the_mode_says(float chance)
    {
        (match.Game.Info.HasBag, match.Game.Info.BagDieDropPercent) = (true, chance);
        Put(anna, middle);
        var firework = Give(518);
        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        Assert.Equal((0, chance > 0), (Anna.Bag.Count, match.Game.HasEntity(firework)));
    }

    /// <summary>Lays something before Anna's feet.</summary>
    int Give(int classId)
    {
        var thing = Lay(classId, Anna.Pos);
        world.Run(0.2);
        return thing.Id;
    }
}

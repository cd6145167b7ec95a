using System.Numerics;
using Common;
using Server;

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
        Assert.InRange(Vector3.Distance(match.Game.GetEntity(pan)!.Pos, Anna.Pos), 0.5f, 2.1f);
        // A little surprise every 20 seconds.
        world.Run(20);
        Assert.Contains(Anna.ActionHandler!.Actions, action => action!.ActionType is MyActionType.Latiao or MyActionType.Scale or MyActionType.Hide);

        match.Agenda.Soon(() => Anna.Hp = 0);
        world.Run(0.5);
        Assert.Empty(Anna.AccessoryList);
        Assert.Empty(Toy(ben, anna).AccessoryList);
        Assert.Equal(0, ((AccessoryEntity)match.Game.GetEntity(party)!).OwnerId);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Things_of_a_kind_share_a_cell_and_are_used_or_dropped_from_there()
    {
        match.Game.Info.HasBag = true;
        Put(anna, middle);
        Put(ben, middle + new Vector3(4, 0, 0));
        var (firework, food) = (Give(518), new[] { Give(517), Give(517) });
        Assert.Equal(["0", "1 1"], Anna.Bag.Values.Select(cell => string.Join(' ', cell.Entities.Select(_ => cell.Index))));

        match.Agenda.Soon(() => match.Hits.Hurt(Anna, Ben, 70));
        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 1 }).Code);
        world.Run(1.2);
        Assert.Equal((10, food[1]), (Lost(Anna), Assert.Single(Anna.Bag[1].Entities)));

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = 1 }).Code);
        world.Run(0.2);
        Assert.False(Toy(ben, anna).Bag.ContainsKey(1));
        Assert.InRange(Vector3.Distance(match.Game.GetEntity(food[1])!.Pos, Anna.Pos), 0.5f, 1.6f);

        Assert.Equal(0, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 0 }).Code);
        world.Run(1.5);
        Assert.Equal((24, false), (Lost(Ben), match.Game.HasEntity(firework)));
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = 7 }).Code);
        Assert.Equal(ErrCode.BAG_CELL_EMPTY, anna.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = -3 }).Code);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_doll_falls_over_in_its_owners_place_once()
    {
        Put(anna, middle);
        Give(515);
        for (var i = 0; i < 2; i++)
        {
            match.Agenda.Soon(() => match.Hits.Hurt(Anna, Ben, 200));
            world.Run(2.5);
            Assert.Equal(i == 0 ? (CharacterEntity.FullHp / 2, false) : (0, true), (Toy(ben, anna).Hp, Anna.ActionHandler!.IsCurrentActionType(MyActionType.Die)));
            Assert.DoesNotContain(match.Game.EntityDict.Values, thing => thing is ItemSubstitueEntity);
        }
        Assert.Equal(1, match.Game.FactionScoreRecorder.GetFactionScore(Ben.Faction));
        Assert.Empty(world.Log);
    }

    /// <summary>Lays something before Anna's feet.</summary>
    int Give(int classId)
    {
        var thing = Scenery.Make(match.Game, classId, Anna.Pos, Quaternion.Identity)!;
        match.Agenda.Soon(() => match.Add(thing));
        world.Run(0.2);
        return thing.Id;
    }
}

using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>The playroom, where players try out weapons.</summary>
public class PlayroomTests
{
    [Fact]
    public void Sparring_partners_get_up_again_and_after_three_knockouts_the_exit_is_shown()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        world.Run(3);
        var match = world.Matches[0];
        CharacterEntity[] partners = [.. match.Game.GetEntities<CharacterEntity>().Where(toy => !toy.IsPlayer)];
        Assert.Equal(3, partners.Length);
        match.Scheduler.Post(() => match.Damage.ApplyDamage(partners[0], null, 50));
        world.Run(1);
        Assert.Equal(7500, partners[0].Hp);
        world.Run(3);
        Assert.Equal(CharacterEntity.FullHp, partners[0].Hp);

        var places = partners.Select(partner => partner.Pos).ToList();
        match.Scheduler.Post(() =>
            Array.ForEach(partners, partner => match.Damage.ApplyDamage(partner, match.Game.GetEntity(client.Me!.Id), 500)));
        world.Run(1);
        Assert.All(partners, partner => Assert.Equal(0, partner.Hp));
        Assert.Equal(3, Assert.Single(client.Received<GameNoviceShowExitTipMsg>()).KillCount);
        world.Run(3);
        Assert.All(partners, partner => Assert.Equal(CharacterEntity.FullHp, partner.Hp));
        Assert.Equal(places, partners.Select(partner => partner.Pos));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_partner_who_falls_into_the_hole_gets_up_beside_it()
    {
        using var world = new TestWorld();
        MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        world.Run(3);
        var match = world.Matches[0];
        var partner = match.Game.GetEntities<CharacterEntity>().First(toy => !toy.IsPlayer);
        var hole = match.Game.GridTerrain!.GridTerrainDict.Values.OfType<GridTerrainFallEntity>().First();
        match.Scheduler.Post(() => match.Movement.SetPos(partner, match.Game.GridTerrain.Grid2Vector(hole.Grid)));
        world.Run(1);
        Assert.Equal(0, partner.Hp);
        world.Run(6);
        Assert.Equal(CharacterEntity.FullHp, partner.Hp);
    }

    [Fact]
    public void A_duck_drives_its_rounds_and_shoves_toys_out_of_its_way()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        world.Run(3);
        var match = world.Matches[0];
        var toy = client.ToyIn(match.Game);
        SweepRobotEntity GetDuck(Game game) => game.GetEntities<SweepRobotEntity>().Single();
        float MeasureProgress(double seconds)
        {
            var before = GetDuck(match.Game).TrackTime;
            world.Run(seconds);
            Assert.InRange(Vector3.Distance(GetDuck(match.Game).Pos, GetDuck(client.Game).SampleTrack().Pos), 0, 0.1f);
            return GetDuck(match.Game).TrackTime - before;
        }

        var normalProgress = MeasureProgress(1);
        var duckPos = GetDuck(match.Game).Pos;
        match.Scheduler.Post(() => match.Movement.SetPos(toy, duckPos));
        world.Run(1);
        Assert.InRange(toy.Hp, 1, CharacterEntity.FullHp - 1);
        Assert.True(Vector3.Distance(toy.Pos, duckPos) > 0.5f);

        match.Scheduler.Post(() => match.Damage.ApplyDamage(GetDuck(match.Game), toy, 10));
        world.Run(0.2);
        Assert.InRange(MeasureProgress(1), normalProgress * 2, normalProgress * 4);
        world.Run(2);
        Assert.InRange(MeasureProgress(1), normalProgress * 0.8f, normalProgress * 1.2f);

        match.Scheduler.Post(() => match.Damage.ApplyDamage(GetDuck(match.Game), toy, 100));
        world.Run(0.5);
        Assert.DoesNotContain(client.Game.EntityDict.Values, entity => entity is SweepRobotEntity);
        world.Run(8);
        Assert.InRange(MeasureProgress(1), normalProgress * 0.8f, normalProgress * 1.2f);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void The_free_stand_offers_one_item_after_another_and_charges_nothing()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        var match = world.Matches[0];
        var stand = match.Game.GetEntities<AutoStoreEntity>().Single();
        var toy = client.ToyIn(match.Game);
        var shown = new HashSet<int>();
        for (var i = 0; i < 7; i++)
        {
            world.Run(6);
            shown.Add(stand.OfferedClassId);
            Assert.Equal(stand.OfferedClassId, client.Game.Find<AutoStoreEntity>(stand.Id)!.OfferedClassId);
        }
        Assert.Equal(stand.StoreInfo.EntityIdList.Order(), shown.Order());

        var money = toy.Money;
        match.Scheduler.Post(() => match.Movement.SetPos(toy, stand.Pos + new Vector3(1, 0, 0)));
        world.Run(30);
        Assert.Equal(money, toy.Money);
        Assert.Contains(toy.AccessoryList, id => match.Game.GetEntity(id) is AccessoryEntity);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void The_borrowed_toy_wears_the_skin_that_the_player_has_selected()
    {
        using var world = new TestWorld(["anna"]);
        var anna = world.NewPlayer("anna").LogIn();
        anna.Award(PlayerItemType.Medal, 10);
        var skin = anna.OpenChest().RewardList[0]!.Id;
        Assert.Equal(skin, MatchClient.Start(anna, Const.GAME_TRAINING_CLASS_ID).Me!.Info.ClassId);
        Assert.Empty(world.Log);
    }

    /// <summary>There are no rewards in the playroom.</summary>
    [Fact]
    public void The_gate_leads_out()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        var match = world.Matches[0];
        var gate = match.Game.GetEntities<ExitEntity>().Single();
        match.Scheduler.Post(() => match.Movement.SetPos(client.ToyIn(match.Game), gate.Pos));
        world.Run(1);
        Assert.Equal(match.Game.Id, client.Received<GameKickOutMsg>().Single().GameId);
        Assert.Empty(world.Matches);
        Assert.Empty(client.Player.Player!.DataGameRecord);
        Assert.Empty(world.Log);
    }
}

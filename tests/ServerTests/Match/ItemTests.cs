using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>Items on the floor: who gets them, and what they do.</summary>
public class ItemTests : Duel
{
    [Theory]
    [InlineData(500, 0, 1, 0)]
    [InlineData(557, 0, 25, 0)]
    [InlineData(503, 30, 0, 10)]
    [InlineData(504, 30, 0, 0)]
    public void Eaten_items_heal_toys_or_make_them_grow(int item, int damage, int growth, int remainingDamage)
    {
        Put(anna, middle);
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, damage));
        Spawn(item, middle + new Vector3(0.6f, 0, 0));
        world.Run(0.5);
        Assert.Equal((growth, remainingDamage), (Anna.Exp, LostHealth(Anna)));
        Assert.Equal((Anna.Exp, Anna.Level, Anna.Hp), (Toy(ben, anna).Exp, Toy(ben, anna).Level, Toy(ben, anna).Hp));
        var near = anna.Game.EntityDict.Values.Where(entity => Vector3.Distance(entity.Pos, middle) < 1);
        Assert.DoesNotContain(near, entity => entity.Info.ClassId == item);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_healthy_toy_leaves_a_plaster_for_others()
    {
        Put(anna, middle);
        var plaster = Spawn(503, middle);
        world.Run(1);
        Assert.True(match.Game.HasEntity(plaster.Id));
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 30));
        world.Run(0.3);
        Assert.False(match.Game.HasEntity(plaster.Id));
    }

    /// <summary>The toy drops half of what it has eaten, some extra crumbs and a plaster.</summary>
    [Fact]
    public void A_knocked_out_toy_drops_part_of_what_it_has_eaten()
    {
        FaceOff(0.9f);
        RemoveItems();
        match.Scheduler.Post(() =>
        {
            Ben.SetExp(40);
            match.Broadcast(MsgType.GAME_SET_EXP, new SetExpMsg { CharacterId = Ben.Id, Exp = 40 });
            Ben.Hp = 100;
        });
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.4);
        var dropped = Assert.Single(anna.Received<DropEntityMsg>());
        Assert.Equal([500, 500, 500, 500, 501, 501, 501, 501, 503], dropped.EntityList.Select(item => item!.Info.ClassId).Order());
        foreach (var item in dropped.EntityList)
        {
            Put(anna, item!.Pos);
            world.Run(0.2);
        }
        Assert.InRange(Anna.Exp, 24, 30);
        Assert.Equal(Anna.Level, Toy(ben, anna).Level);
        world.Run(4);
        // Ben may have eaten a crumb since he respawned.
        Assert.InRange(Ben.Exp, 0, 2);
        Assert.Equal(1, Ben.Level);
        Assert.Empty(world.Log);
    }

    /// <summary>Server and clients agree on which items are eaten. Items never hop through walls.</summary>
    [Fact]
    public void Edible_items_hop_to_nearby_toys()
    {
        RemoveItems();
        Put(anna, middle);
        foreach (var (distance, isEaten) in ((float, bool)[])[(1.3f, true), (2.5f, false)])
        {
            var growth = Anna.Exp;
            var crumb = Spawn(500, middle + new Vector3(0, 0, distance));
            world.Run(0.05);
            Assert.True(match.Game.HasEntity(crumb.Id));
            world.Run(0.5);
            Assert.Equal((isEaten, growth + (isEaten ? 1 : 0)), (!match.Game.HasEntity(crumb.Id), Anna.Exp));
            Assert.Equal(Anna.Exp, Toy(ben, anna).Exp);
        }
        Assert.Empty(world.Log);
    }

    [Theory]
    [InlineData(0), InlineData(1700), InlineData(9000)]
    public void A_refill_fills_the_gun_whatever_is_left_in_it(int left)
    {
        Put(anna, middle);
        var gun = (WeaponWithBulletEntity)Equip(305);
        match.Scheduler.Post(() => gun.Bullet = left);
        Spawn(514, Anna.Pos);
        world.Run(0.5);
        Assert.Equal(Formula.FLOAT_SCALE, gun.Bullet);
        Assert.Equal(Formula.FLOAT_SCALE, ben.Game.Find<WeaponWithBulletEntity>(gun.Id)!.Bullet);
    }
}

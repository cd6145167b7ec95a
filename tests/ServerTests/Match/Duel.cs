using System.Numerics;
using Common;
using Server;

namespace ServerTests;

/// <summary>A match of two players whose toys only do what the test tells them. All robots rest.</summary>
public abstract class Duel : IDisposable
{
    protected static readonly Vector3 middle = new(-3, 0, 0);

    private protected readonly TestWorld world = new();
    private protected readonly MatchClient anna, ben;
    private protected readonly Server.Match match;
    WeaponEntity? equipped;

    protected Duel()
    {
        var players = new[] { world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn() };
        (anna, ben) = (MatchClient.Start(players[0]), MatchClient.Start(players[1]));
        match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        // Balls could roll between the two toys.
        Remove<BallEntity>();
        players[0].Until(() => anna.Game.Started && ben.Game.Started);
        // Toys can't be hurt right after the start.
        world.Run(2.2);
    }

    protected CharacterEntity Anna => Toy(anna);
    protected CharacterEntity Ben => Toy(ben);

    /// <summary>A robot on Anna's side, and one on Ben's.</summary>
    protected CharacterEntity Mate => MateOf(Anna);
    protected CharacterEntity BensMate => MateOf(Ben);

    CharacterEntity MateOf(CharacterEntity toy) =>
        match.Game.GetEntities<CharacterEntity>().First(other => other != toy && other.Faction == toy.Faction);

    public void Dispose() => world.Dispose();

    /// <summary>Returns how many health points a toy has lost.</summary>
    private protected static int LostHealth(CharacterEntity toy)
    {
        var lost = CharacterEntity.FullHp - toy.Hp;
        return (int)MathF.Round(lost * toy.GetProp(PropType.MaxHp) / (float)CharacterEntity.FullHp);
    }

    /// <summary>Returns the damage of a skill in points. Tests read it from the content, because authors often adjust it.</summary>
    private protected static int DamageOf(int skill) => SkillInfo.Find(skill)!.AttackValue;

    private protected CharacterEntity Toy(MatchClient client) => client.ToyIn(match.Game);
    private protected static CharacterEntity Toy(MatchClient seenBy, MatchClient client) => client.ToyIn(seenBy.Game);

    private protected void Press(int button) =>
        anna.Send(button, new AttackBtnRequest { Pos = anna.OwnPuppet.Pos, Rot = Quaternion.Identity, Drag = true });

    /// <summary>Releases the button with which Anna has aimed.</summary>
    private protected void ShootAt(CharacterEntity toy) =>
        anna.Send(ReqType.GAME_BTN_AIM_ATTACK_UP, new AimAttackBtnRequest { Pos = Anna.Pos, TargetPos = toy.Pos });

    private protected void Put(MatchClient client, Vector3 pos)
    {
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(Toy(client), pos);
            match.Broadcast(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = client.Me!.Id, Pos = pos });
        });
        world.Run(0.3);
    }

    /// <summary>Places Anna in the middle and Ben in front of her, at this distance.</summary>
    private protected void FaceOff(float distance)
    {
        Put(anna, middle);
        Put(ben, middle + distance * Vector3.UnitZ);
    }

    /// <returns>The status that Ben gets within these steps, or null. Fails if he gets several of them.</returns>
    private protected MyActionType? WatchForStatus(int steps, params MyActionType[] statuses)
    {
        var seen = new HashSet<MyActionType>();
        for (var step = 0; step < steps; step++)
        {
            world.Step();
            seen.UnionWith(statuses.Where(Ben.IsRunning));
        }
        return seen.Count == 0 ? null : Assert.Single(seen);
    }

    private protected GameEntity Spawn(int classId, Vector3 pos)
    {
        var entity = EntityFactory.Create(match.Game, classId, pos, Quaternion.Identity)!;
        match.Scheduler.Post(() => match.Add(entity));
        return entity;
    }

    /// <summary>Removes items, because edible ones hop to nearby toys and heal them or make them grow.</summary>
    private protected void RemoveItems() => Remove<ItemEntity>();

    /// <summary>Removes the weapons that toys hold or could pick up, except the one that Anna was given last.</summary>
    private protected void RemoveWeapons() => Remove<WeaponEntity>();

    void Remove<T>() where T : GameEntity => match.Scheduler.Post(() =>
    {
        foreach (GameEntity entity in match.Game.GetEntities<T>().ToList())
            if (entity != equipped) match.Remove(entity);
    });

    private protected WeaponEntity Equip(int classId)
    {
        var weapon = equipped = (WeaponEntity)EntityFactory.Create(match.Game, classId, Anna.Pos, Quaternion.Identity)!;
        match.Scheduler.Post(() =>
        {
            match.Add(weapon);
            match.Holding.Equip(Anna, weapon);
        });
        world.Run(0.3);
        return weapon;
    }

    /// <summary>Fits Anna's weapons of a class with kits, on the server and on both clients.</summary>
    private protected void SetKits(int weapon, params int[] kits)
    {
        foreach (var game in new[] { match.Game, anna.Game, ben.Game }) game.Players[Anna.PlayerID].WeaponKits[weapon] = [.. kits];
    }
}

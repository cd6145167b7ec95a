using System.Numerics;
using Common;
using Server;

namespace NetTests;

/// <summary>Two toys in a match who do nothing but what a test says.</summary>
public abstract class Duel : IDisposable
{
    protected static readonly Vector3 middle = new(-3, 0, 0);

    private protected readonly TestWorld world = new();
    private protected readonly MatchClient anna, ben;
    private protected readonly Server.Match match;
    WeaponEntity? armed;

    protected Duel()
    {
        var players = new[] { world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn() };
        (anna, ben) = (MatchClient.Start(players[0]), MatchClient.Start(players[1]));
        match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        // They would roll between the two.
        Remove<BallEntity>();
        players[0].Until(() => anna.Game.Started && ben.Game.Started);
        // Nobody can be hurt as soon as it begins.
        world.Run(2.2);
    }

    protected CharacterEntity Anna => Toy(anna);
    protected CharacterEntity Ben => Toy(ben);

    /// <summary>A robot on Anna's side, and one on Ben's.</summary>
    protected CharacterEntity Mate => MateOf(Anna);
    protected CharacterEntity Foe => MateOf(Ben);

    CharacterEntity MateOf(CharacterEntity toy) =>
        match.Game.GetEntities<CharacterEntity>().First(other => other != toy && other.Faction == toy.Faction);

    public void Dispose() => world.Dispose();

    /// <summary>Health points.</summary>
    private protected static int Lost(CharacterEntity toy)
    {
        var lost = CharacterEntity.FullHp - toy.Hp;
        return (int)MathF.Round(lost * toy.GetProp(PropType.MaxHp) / (float)CharacterEntity.FullHp);
    }

    private protected CharacterEntity Toy(MatchClient client) => client.ToyIn(match.Game);
    private protected static CharacterEntity Toy(MatchClient seenBy, MatchClient client) => client.ToyIn(seenBy.Game);

    private protected void Press(int button) =>
        anna.Send(button, new AttackBtnRequest { Pos = anna.Own.Pos, Rot = Quaternion.Identity, Drag = true });

    /// <summary>Anna lets go of the button with which she has aimed.</summary>
    private protected void ShootAt(CharacterEntity toy) =>
        anna.Send(ReqType.GAME_BTN_AIM_ATTACK_UP, new AimAttackBtnRequest { Pos = Anna.Pos, TargetPos = toy.Pos });

    private protected void Put(MatchClient client, Vector3 place)
    {
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(Toy(client), place);
            match.Broadcast(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = client.Me!.Id, Pos = place });
        });
        world.Run(0.3);
    }

    /// <summary>Anna stands in the middle, and Ben so far before her.</summary>
    private protected void Face(float distance)
    {
        Put(anna, middle);
        Put(ben, middle + distance * Vector3.UnitZ);
    }

    /// <returns>Which of these statuses comes over Ben in so many steps; none if none does. More than one fails.</returns>
    private protected MyActionType? Suffers(int steps, params MyActionType[] statuses)
    {
        var seen = new HashSet<MyActionType>();
        for (var step = 0; step < steps; step++)
        {
            world.Step();
            seen.UnionWith(statuses.Where(Ben.IsRunning));
        }
        return seen.Count == 0 ? null : Assert.Single(seen);
    }

    private protected GameEntity Lay(int classId, Vector3 place)
    {
        var thing = EntityFactory.Create(match.Game, classId, place, Quaternion.Identity)!;
        match.Scheduler.Post(() => match.Add(thing));
        return thing;
    }

    /// <summary>Takes away what hops to whoever is near, and heals him or lets him grow.</summary>
    private protected void Sweep() => Remove<ItemEntity>();

    /// <summary>Takes away what somebody could run over, or has.</summary>
    private protected void Tidy() => Remove<WeaponEntity>();

    void Remove<T>() where T : GameEntity => match.Scheduler.Post(() =>
    {
        foreach (GameEntity thing in match.Game.GetEntities<T>().ToList())
            if (thing != armed) match.Remove(thing);
    });

    private protected WeaponEntity Arm(int classId)
    {
        var weapon = armed = (WeaponEntity)EntityFactory.Create(match.Game, classId, Anna.Pos, Quaternion.Identity)!;
        match.Scheduler.Post(() =>
        {
            match.Add(weapon);
            match.Holding.Equip(Anna, weapon);
        });
        world.Run(0.3);
        return weapon;
    }

    /// <summary>Anna's weapons of a class get these kits. All have the same list of the seats.</summary>
    private protected void Fit(int weapon, params int[] kits)
    {
        foreach (var game in new[] { match.Game, anna.Game, ben.Game }) game.Players[Anna.PlayerID].WeaponKits[weapon] = [.. kits];
    }
}

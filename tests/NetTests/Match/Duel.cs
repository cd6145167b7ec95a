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
        match.Crew.Mood = RobotMood.Rest;
        // They would roll between the two.
        match.Agenda.Soon(() =>
        {
            foreach (var ball in match.Game.EntityDict.Values.OfType<BallEntity>().ToList()) match.Remove(ball);
        });
        players[0].Until(() => anna.Game.Started && ben.Game.Started);
        // Nobody can be hurt as soon as it begins.
        world.Run(2.2);
    }

    protected CharacterEntity Anna => Toy(anna);
    protected CharacterEntity Ben => Toy(ben);

    public void Dispose() => world.Dispose();

    /// <summary>Health points.</summary>
    private protected static int Lost(CharacterEntity toy) => (int)MathF.Round((CharacterEntity.FullHp - toy.Hp) * toy.GetProp(PropType.MaxHp) / (float)CharacterEntity.FullHp);

    private protected CharacterEntity Toy(MatchClient client) => (CharacterEntity)match.Game.GetEntity(client.Me!.Id)!;
    private protected static CharacterEntity Toy(MatchClient seenBy, MatchClient client) => (CharacterEntity)seenBy.Game.GetEntity(client.Me!.Id)!;

    private protected void Press(int button) => anna.Send(button, new AttackBtnRequest { Pos = anna.Own.Pos, Rot = Quaternion.Identity, Drag = true });

    private protected void Put(MatchClient client, Vector3 place)
    {
        match.Agenda.Soon(() =>
        {
            match.Movement.Put(Toy(client), place);
            match.Tell(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = client.Me!.Id, Pos = place });
        });
        world.Run(0.3);
    }

    /// <summary>Takes away what hops to whoever is near, and heals him or lets him grow.</summary>
    private protected void Sweep() => match.Agenda.Soon(() =>
    {
        foreach (var item in match.Game.EntityDict.Values.OfType<ItemEntity>().ToList()) match.Remove(item);
    });

    /// <summary>Takes away what somebody could run over, or has.</summary>
    private protected void Tidy() => match.Agenda.Soon(() =>
    {
        foreach (var weapon in match.Game.EntityDict.Values.OfType<WeaponEntity>().Where(weapon => weapon != armed).ToList()) match.Remove(weapon);
    });

    private protected WeaponEntity Arm(int classId)
    {
        var weapon = armed = (WeaponEntity)Scenery.Make(match.Game, classId, Anna.Pos, Quaternion.Identity)!;
        match.Agenda.Soon(() =>
        {
            match.Add(weapon);
            match.Hands.Take(Anna, weapon);
        });
        world.Run(0.3);
        return weapon;
    }
}

using System.Numerics;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// Two things happen to a toy at the same time. When one of them is over, the toy must look as if only the other had happened.
/// </summary>
public class OverlapTests
{
    /// <param name="Begin">
    /// The last argument is the duration of a status, in seconds. Everything else lasts until <paramref name="End"/>.
    /// </param>
    /// <param name="Weapon">The weapon that it needs; 0 for none.</param>
    /// <param name="CanLast">Whether it can last longer than the other thing.</param>
    sealed record Event(
        string Name, Action<Server.Match, CharacterEntity, float> Begin, Action<Server.Match, CharacterEntity>? End = null, int Weapon = 0,
        bool CanLast = true);

    static readonly Event nothing = new("nothing", (_, _, _) => { });

    static readonly Event[] events =
    [
        Status<StatusActionEntity>("stunned", MyActionType.Stun, 41003),
        Status<FlatActionEntity>("flat", MyActionType.Flat, 41005),
        Status<FrozenActionEntity>("frozen", MyActionType.Freeze, 41008),
        Status<HideActionEntity>("hidden", MyActionType.Hide, 0),
        Status<StatusActionEntity>("burning", MyActionType.Status, 41015),
        new("running",
            (match, toy, _) => match.Movement.Walk(toy, Vector3.UnitX), (match, toy) => match.Movement.Stop(toy), CanLast: false),
        new("dancing", Dance, (match, toy) => match.Movement.Turn(toy, Vector3.UnitX), CanLast: false),
        new("guarding", (match, toy, _) => match.Buttons.AttackDown(toy, toy.Rot), ReleaseAttack, Weapon: 309),
        new("aiming", (match, toy, _) => match.Buttons.AttackDown(toy, toy.Rot), ReleaseAttack, Weapon: 306),
        new("under a box",
            (match, toy, _) => match.Buttons.AttackUp(toy, toy.Rot), (match, toy) => match.Buttons.AttackUp(toy, toy.Rot), Weapon: 310),
        new("hitting", (match, toy, _) => match.Buttons.AttackUp(toy, toy.Rot), Weapon: 301, CanLast: false),
        new("throwing", (match, toy, _) => match.Buttons.Throw(toy, toy.Rot), Weapon: 304, CanLast: false),
        new("dodging", (match, toy, _) => match.Buttons.Skill(toy, 1, toy.Rot), CanLast: false),
        new("pushed", (match, toy, _) => match.Statuses.Start(21012, toy, null, dir: -Vector3.UnitX), CanLast: false),
        new("pulled", (match, toy, _) => match.Statuses.Start(21014, toy, null, dir: -Vector3.UnitX), CanLast: false),
        new("hurt", (match, toy, _) => match.Damage.ApplyDamage(toy, null, 5), CanLast: false),
    ];

    static Event Status<T>(string name, MyActionType type, int effect) where T : StatusActionEntity, new() =>
        new(name, (match, toy, seconds) => match.Actions.Start(toy, new T { ActionType = type, EffectID = effect, Time = seconds }));

    static void Dance(Server.Match match, CharacterEntity toy, float seconds)
    {
        if (MatchActions.CanStart(toy, MyActionType.ExtraAnimation))
            match.Broadcast(MsgType.GAME_EXTRA_ANIMATION, new ExtraAnimationMsg { CharacterId = toy.Id, AnimationId = 1102 });
    }

    static void ReleaseAttack(Server.Match match, CharacterEntity toy) => match.Buttons.AttackUp(toy, toy.Rot, isCancelled: true);

    [Fact(Explicit = true)]
    public void When_one_of_two_things_is_over_the_toy_looks_as_if_only_the_other_had_happened()
    {
        using var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        // The practice mode has no time limit.
        game.Play(24);
        game.Run(2.5);
        var differences = new List<string>();
        var expected = new Dictionary<(Event, int), (string, string)>();
        foreach (var lasting in events.Where(candidate => candidate.CanLast))
            // Two things that need different weapons can't overlap.
            foreach (var brief in events.Where(other => other != lasting && (other.Weapon == 0 || lasting.Weapon == 0)))
            {
                var weapon = lasting.Weapon + brief.Weapon;
                if (!expected.TryGetValue((lasting, weapon), out var alone))
                    alone = expected[(lasting, weapon)] = Overlap(game, nothing, lasting, lasting, weapon);
                foreach (var (first, second) in new[] { (lasting, brief), (brief, lasting) })
                {
                    var (running, look) = Overlap(game, first, second, lasting, weapon);
                    // The exclusion table may not have allowed both.
                    if (running == alone.Item1 && look != alone.Item2)
                        differences.Add($"{first.Name}, then {second.Name}: {look} instead of {alone.Item2}");
                }
            }
        Assert.True(differences.Count == 0, string.Join('\n', differences));
        Assert.Empty(game.Errors);
    }

    /// <summary>Starts two things shortly after each other and waits until only one of them is left.</summary>
    /// <returns>What the toy is doing on the server, and how it looks on the client.</returns>
    static (string Running, string Look) Overlap(RunningGame game, Event first, Event second, Event lasting, int weapon)
    {
        const float BriefSeconds = 1, LastingSeconds = 6;
        var match = game.Match;
        var toy = match.Seats.People.Single().Character!;
        Do(() =>
        {
            foreach (var entity in match.Game.EntityDict.Values.Where(entity => entity is WeaponEntity or SweepRobotEntity).ToList())
                match.Remove(entity);
            foreach (var action in toy.ActionHandler!.Actions.ToList()) match.Actions.Stop(toy, action!);
            match.Movement.Teleport(toy, new(-4, 0, -3));
            toy.Hp = CharacterEntity.FullHp;
            if (weapon > 0) match.Holding.EquipNew(toy, weapon);
        }, 0.8);
        foreach (var next in new[] { first, second })
            Do(() => next.Begin(match, toy, next == lasting ? LastingSeconds : BriefSeconds), 0.4);
        var brief = first == lasting ? second : first;
        Do(() => brief.End?.Invoke(match, toy), 2.5);
        var running = string.Join(' ', toy.ActionHandler!.Actions.Select(action => action!.ActionType).Order());
        var look = Describe(MeManager.MainCharacter!);
        Do(() => lasting.End?.Invoke(match, toy), 0.3);
        return (running, look);

        void Do(Action work, double seconds)
        {
            match.Scheduler.Post(work);
            game.Run(seconds);
        }
    }

    static string Describe(MyCharacter toy)
    {
        var pose = toy.myAnimationController.myAnimator.GetCurrentState().Name;
        var weapon = toy.myEquipAgent.myWeapon;
        var effects = Scenes.All<TriggerInfo>().Where(effect => effect.mySource == toy.Obj).Select(effect => effect.Obj.Name).Order();
        var shaders = toy.myBodyAgent.GetCurrentRenderers().SelectMany(body => body.SharedMaterials).Select(each => each.ShaderName);
        return $"{pose}, visible {toy.Visible}, can move {toy.myMoveAgent.GetMoveEnable()}, "
            + $"weapon {weapon?.myClassId} visible {weapon?.Visible} in {weapon?.Obj.Parent?.Name}, "
            + $"effects {string.Join(' ', effects)}, drawn as {string.Join(' ', shaders)}";
    }
}

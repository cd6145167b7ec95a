using Common;

namespace Server;

/// <summary>
/// Some things of a map have something in them that gets out when they break: snow globes. After a while another one stands there.
/// </summary>
sealed class Surprises(Match match)
{
    /// <summary>Seconds until there is another one, and until it tries again when somebody stood there.</summary>
    const float Back = 20, Again = 1;

    /// <summary>So much room it needs.</summary>
    const float Room = 1;

    /// <param name="by">For whom it counts.</param>
    public void Burst(FixtureSkillEntity thing, GameEntity? by)
    {
        match.Casts.Burst(thing.FixtureSkillInfo.SkillId, thing.Pos, thing.Rot, by);
        match.Agenda.In(Back, "another surprise", () => Return(thing));
    }

    void Return(FixtureSkillEntity broken)
    {
        if (match.Game.End) return;
        if (match.Game.All<CharacterEntity>().Any(toy => toy.DistanceTo(broken) < Room))
            match.Agenda.In(Again, "another surprise", () => Return(broken));
        else if (Scenery.Make(match.Game, broken.Info.ClassId, broken.Pos, broken.Rot) is { } thing) match.Add(thing);
    }
}

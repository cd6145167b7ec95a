using Common;

namespace Server;

/// <summary>
/// Some things of a map have something in them that gets out when they break: snow globes. After a while another one stands there.
/// </summary>
sealed class FixtureSkills(Match match)
{
    /// <summary>Seconds until there is another one, and until it tries again when somebody stood there.</summary>
    const float RespawnSeconds = 20, Again = 1;

    /// <summary>So much room it needs.</summary>
    const float Room = 1;

    /// <param name="by">For whom it counts.</param>
    public void Trigger(FixtureSkillEntity thing, GameEntity? by)
    {
        match.Skills.Spawn(thing.FixtureSkillInfo.SkillId, thing.Pos, thing.Rot, by);
        match.Scheduler.After(RespawnSeconds, "another surprise", () => Respawn(thing));
    }

    void Respawn(FixtureSkillEntity broken)
    {
        if (match.Game.End) return;
        if (match.Game.GetEntities<CharacterEntity>().Any(toy => toy.DistanceTo(broken) < Room))
            match.Scheduler.After(Again, "another surprise", () => Respawn(broken));
        else if (EntityFactory.Create(match.Game, broken.Info.ClassId, broken.Pos, broken.Rot) is { } thing) match.Add(thing);
    }
}

using Common;

namespace Server;

/// <summary>
/// Starts the skills of fixtures that release something when they break, such as snow globes. Some time later the fixture reappears.
/// </summary>
sealed class FixtureSkills(Match match)
{
    const float RespawnSeconds = 20, RetrySeconds = 1;

    /// <summary>A fixture doesn't reappear while a toy is this close, in cells.</summary>
    const float RequiredDistance = 1;

    /// <param name="source">The entity that gets the credit for the hits of the skill.</param>
    public void Trigger(FixtureSkillEntity fixture, GameEntity? source)
    {
        match.Skills.Spawn(fixture.FixtureSkillInfo.SkillId, fixture.Pos, fixture.Rot, source);
        match.Scheduler.After(RespawnSeconds, "respawn of a fixture", () => Respawn(fixture));
    }

    void Respawn(FixtureSkillEntity broken)
    {
        if (match.Game.End) return;
        if (match.Game.GetEntities<CharacterEntity>().Any(toy => toy.DistanceTo(broken) < RequiredDistance))
            match.Scheduler.After(RetrySeconds, "respawn of a fixture", () => Respawn(broken));
        else if (EntityFactory.Create(match.Game, broken.Info.ClassId, broken.Pos, broken.Rot) is { } fixture) match.Add(fixture);
    }
}

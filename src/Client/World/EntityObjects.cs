using Common;

namespace Client;

/// <summary>Extensions that return the scene object of an entity.</summary>
public static partial class EntityObjects
{
    extension(GameEntity entity)
    {
        public MyGameObject? GameObject => entity.WorldObject as MyGameObject;
    }

    extension(CharacterEntity entity)
    {
        public MyCharacter? MyCharacter => entity.WorldObject as MyCharacter;

        /// <summary>Whether the character isn't knocked out and its player is online.</summary>
        public bool IsPlaying =>
            entity.MyCharacter?.myActionAgent is { IsCurrentDie: false } actions && !actions.IsCurrentActionType(MyActionType.Offline);
    }

    extension(SkillEntity entity)
    {
        public SkillScenario? SkillScenario => entity.WorldObject as SkillScenario;
    }
}

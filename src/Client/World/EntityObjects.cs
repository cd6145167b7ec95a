using Common;

namespace Client;

/// <summary>What the client adds to entities: the objects that show them.</summary>
public static partial class EntityObjects
{
    extension(GameEntity entity)
    {
        public MyGameObject? GameObject => entity.WorldObject as MyGameObject;
    }

    extension(CharacterEntity entity)
    {
        public MyCharacter? MyCharacter => entity.WorldObject as MyCharacter;

        /// <summary>Whether it stands and its player is there.</summary>
        public bool IsPlaying =>
            entity.MyCharacter?.myActionAgent is { IsCurrentDie: false } actions && !actions.IsCurrentActionType(MyActionType.Offline);
    }

    extension(SkillEntity entity)
    {
        public SkillScenario? SkillScenario => entity.WorldObject as SkillScenario;
    }
}

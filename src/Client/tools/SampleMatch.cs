using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A match with no server behind it: toys that stand or run where a file of the samples puts them.</summary>
public sealed class SampleMatch
{
    /// <summary>The class of the mode, whose map is shown.</summary>
    public int Mode;

    /// <summary>The first one is the player's own.</summary>
    public List<Toy> Toys = [];

    /// <summary>What lies about.</summary>
    public List<Thing> Things = [];

    public class Thing
    {
        public int ClassId;
        public Vector3 Pos;
        public float Yaw;
    }

    public sealed class Toy : Thing
    {
        public int Faction;
        public string Name = "";

        /// <summary>Whether it runs where it looks.</summary>
        public bool Runs;
    }

    /// <summary>The names of all sample matches.</summary>
    public static IEnumerable<string> Names => ContentFiles.Shipped.List("Samples/Match");

    public static SampleMatch Load(string name) => SampleState.Read<SampleMatch>("Match/" + name);

    /// <summary>The scene that shows the match.</summary>
    public string Scene => GameManager.Instance.GetGameInfo(Mode)?.SceneName ?? throw new InvalidDataException($"The mode {Mode} of a sample match doesn't exist.");

    /// <summary>Puts the player into the match; the scene of its mode then shows it.</summary>
    public void Enter()
    {
        var me = MeManager.Instance;
        var game = GameManager.Instance.CreateGame(Mode) ?? throw new InvalidDataException($"The mode {Mode} of a sample match doesn't exist.");
        (me.Game, game.Started, game.StartTime) = (game, true, TimeManager.Instance.GetTime());
        // waits for ManualStore: its sellers are shown too
        // waits for SkillOperate: and so are things that can be operated
        foreach (var thing in game.Info.EntityList)
            if (GameEntityManager.Instance.GetEntityInfo(thing.ClassId)?.EntityType is not (EntityType.ManualStore or EntityType.SkillOperate))
                Add(game, thing.ClassId, thing.Pos, thing.Rot);
        foreach (var thing in Things) Add(game, thing.ClassId, thing.Pos, Space.Rotation(0, thing.Yaw, 0));
        var ground = new WalkGround(game.Info.Map!);
        foreach (var entity in game.EntityDict.Values) ground.Add(entity);
        foreach (var toy in Toys)
        {
            // Another map may have a wall there.
            if (Add(game, toy.ClassId, ground.Nearest(toy.Pos, game.NavMask), Space.Rotation(0, toy.Yaw, 0)) is not CharacterEntity character) continue;
            (character.Name, character.Faction, character.IsPlayer, character.Hp) = (toy.Name, toy.Faction, true, CharacterEntity.FullHp);
            if (me.CharacterEntity == null) (me.CharacterEntity, character.PlayerID) = (character, me.Player?.Id ?? 0);
            if (toy.Runs) character.ActionHandler!.Actions.Add(Run(character));
        }
    }

    static GameEntity? Add(Game game, int classId, Vector3 pos, Quaternion rot)
    {
        if (GameEntityManager.Instance.CreateGameEntity(classId) is not { } entity) return null;
        (entity.Id, entity.Pos, entity.Rot) = (game.EntityDict.Count + 1, pos, rot);
        if (entity is ActingEntity acting) acting.ActionHandler = acting is CharacterEntity ? new ActionHandlerCharacter() : new ActionHandlerWeapon();
        game.AddEntity(entity);
        if (entity is CharacterEntity character) Formula.CALC_PROP(character);
        return entity;
    }

    static MoveActionEntity Run(CharacterEntity character) => new()
    {
        Cookie = 1, StartPos = character.Pos, Dir = Space.Rotate(character.Rot, Space.Forward), Speed = character.GetSpeed(rush: false),
        StartTime = TimeManager.Instance.GetTime(),
    };
}

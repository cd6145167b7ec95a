using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A toy that stands in the lobby as it would come into a match, and walks from place to place.</summary>
public sealed class LobbyToy : Component
{
    /// <summary>Who comes this near to a place that lies higher steps up to it.</summary>
    const float Step = 0.85f;

    MyCharacter character = null!;
    Routine? walk;

    /// <summary>Where it stands or walks to; none when it leaves.</summary>
    public SceneObject? Place { get; private set; }

    /// <summary>What it wears: the number of the toy itself, or of a look.</summary>
    public int SkinId => character.myClassId;

    public bool IsWalking => walk != null;

    /// <returns>None when there is no such toy.</returns>
    public static LobbyToy? Create(int look, SceneObject room, Vector3 pos, Quaternion rot)
    {
        if (Templates.Find(string.Format(GameObjectManager.CHARACTER_PATH, look)) is not { } template) return null;
        var entity = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(look)!;
        (entity.Pos, entity.Rot) = (pos, rot);
        var character = template.Copy(room, copy => (copy.Position, copy.Rotation) = (pos, rot)).Get<MyCharacter>()!;
        (character.myEntity, entity.WorldObject) = (entity, character);
        entity.ActionHandler = new ActionHandlerCharacter();
        character.myActionAgent.myHandler = entity.ActionHandler;
        character.DoStart();
        Formula.CALC_PROP(entity);
        var toy = character.Obj.Add<LobbyToy>();
        toy.character = character;
        return toy;
    }

    public void Touch() => MyEventManager.FireClickCharacter(character);

    public void Play(string pastime) => character.myAnimationController.CrossFade(pastime, 0.25f, 0, 0);

    /// <summary>Walks to a place, where it turns as it shall stand.</summary>
    public void WalkTo(SceneObject place)
    {
        if (Place == place) return;
        Place = place;
        Walk(place, null);
    }

    /// <summary>Walks out of sight and is gone.</summary>
    public void Leave(SceneObject wing)
    {
        if (Place == null && IsWalking) return;
        Place = null;
        Walk(wing, () => Obj.Destroy());
    }

    void Walk(SceneObject place, Action? arrived)
    {
        walk?.Stop();
        var from = Obj.Position;
        var speed = character.myCharacterEntity!.GetSpeed(false);
        var way = (place.Position - from) with { Y = 0 };
        character.myActionAgent.DoAction(new MoveActionEntity
        {
            StartPos = from, Dir = Space.Normal(way), Speed = speed, TurnTime = TurnTime, StartTime = TimeManager.Instance.GetTime(),
        });
        walk = Run(Arrive(from, place, way.Length() / Formula.Int2Float(speed), arrived));
    }

    int TurnTime => character.myCharacterEntity!.GetProp(PropType.TurnTime);

    IEnumerator Arrive(Vector3 from, SceneObject place, float seconds, Action? arrived)
    {
        var (high, low) = from.Y > place.Position.Y ? (from, place.Position) : (place.Position, from);
        for (var left = seconds; left > 0; left -= Time.Delta)
        {
            var at = Obj.Position;
            var distance = ((at - high) with { Y = 0 }).Length();
            var risen = Math.Clamp((Step - distance) / 0.15f, 0, 1);
            Obj.Position = at with { Y = float.Lerp(low.Y, high.Y, risen) };
            yield return null;
        }
        character.myActionAgent.EndActionByType(MyActionType.Move, true);
        character.myMoveAgent.Halt();
        character.SetPosition(place.Position);
        character.myMoveAgent.Turn(Space.ToDirection(place.Rotation), Formula.Int2Float(TurnTime));
        walk = null;
        arrived?.Invoke();
    }
}

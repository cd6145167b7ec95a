using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Toy in the lobby. It has the same components as in a match, and can walk from one position to another.</summary>
public sealed class LobbyToy : Component
{
    /// <summary>Horizontal distance from the higher of two positions at which a walking toy steps up or down.</summary>
    const float StepDistance = 0.85f;

    MyCharacter character = null!;
    Routine? walkRoutine;

    /// <summary>Position at which the toy stands, or to which it walks; null when it is leaving.</summary>
    public SceneObject? Slot { get; private set; }

    /// <summary>Id of the toy's skin, or of the toy itself if it wears none.</summary>
    public int SkinId => character.myClassId;

    public bool IsWalking => walkRoutine != null;

    /// <returns>The toy, or null if it has no template.</returns>
    public static LobbyToy? Create(int skinId, SceneObject parent, Vector3 pos, Quaternion rot)
    {
        if (Templates.Find(string.Format(GameObjectManager.CHARACTER_PATH, skinId)) is not { } template) return null;
        var entity = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(skinId)!;
        (entity.Pos, entity.Rot) = (pos, rot);
        var character = template.Copy(parent, copy => (copy.Position, copy.Rotation) = (pos, rot)).Get<MyCharacter>()!;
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

    public void Play(string state) => character.myAnimationController.CrossFade(state, 0.25f, 0, 0);

    /// <summary>Walks to a position and turns to its rotation.</summary>
    public void WalkTo(SceneObject slot)
    {
        if (Slot == slot) return;
        Slot = slot;
        WalkTo(slot.Position, slot.Rotation);
    }

    /// <summary>Walks out of the view and is then destroyed.</summary>
    public void Leave(SceneObject wing)
    {
        if (Slot == null && IsWalking) return;
        Slot = null;
        WalkTo(wing.Position, wing.Rotation, () => Obj.Destroy());
    }

    public void WalkTo(Vector3 to, Quaternion rotation, Action? onArrived = null)
    {
        walkRoutine?.Stop();
        var from = Obj.Position;
        var speed = character.myCharacterEntity!.GetSpeed(false);
        var offset = (to - from) with { Y = 0 };
        character.myActionAgent.DoAction(new MoveActionEntity
        {
            StartPos = from, Dir = Space.NormalizeOrZero(offset), Speed = speed, TurnTime = TurnTime,
            StartTime = TimeManager.Instance.GetTime(),
        });
        walkRoutine = Run(Arrive(from, to, rotation, offset.Length() / Formula.Int2Float(speed), onArrived));
    }

    int TurnTime => character.myCharacterEntity!.GetProp(PropType.TurnTime);

    IEnumerator Arrive(Vector3 from, Vector3 to, Quaternion rotation, float seconds, Action? onArrived)
    {
        var (high, low) = from.Y > to.Y ? (from, to) : (to, from);
        for (var remaining = seconds; remaining > 0; remaining -= Time.Delta)
        {
            var position = Obj.Position;
            var distance = ((position - high) with { Y = 0 }).Length();
            var riseFraction = Math.Clamp((StepDistance - distance) / 0.15f, 0, 1);
            Obj.Position = position with { Y = float.Lerp(low.Y, high.Y, riseFraction) };
            yield return null;
        }
        character.myActionAgent.EndActionByType(MyActionType.Move, true);
        character.myMoveAgent.Halt();
        character.SetPosition(to);
        character.myMoveAgent.Turn(Space.ToDirection(rotation), Formula.Int2Float(TurnTime));
        walkRoutine = null;
        onArrived?.Invoke();
    }
}

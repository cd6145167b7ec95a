using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves ahead of a character to predict where a straight run leads. Only solid obstacles stop it. While the character can't run, it stays
/// with the character.
/// </summary>
public sealed class MoveProphet : Component
{
    Vector3 myMoveDir;
    float myMoveDist, mySpeed;
    double myLastFixTime;
    MyCharacter? myCharacter;

    /// <summary>Its own collider, which should be stopped by walls but not by characters.</summary>
    public CharacterController myCharacterController;

    /// <summary>
    /// The accumulated deviation is reset when it reaches <see cref="myFixPositionDist"/>, but at most once every
    /// <see cref="myFixPositionDuration"/> seconds.
    /// </summary>
    public float myFixPositionDist = 0.2f, myFixPositionDuration = 0.2f;

    public bool myMoving { get; set; }

    /// <summary>How far obstacles have pushed it off its path since the last reset.</summary>
    public Vector3 myMoveDeviation { get; private set; }

    /// <summary>Assigns the character to run ahead of, and starts at its position. Before this call, nothing happens.</summary>
    public void Init(MyCharacter character)
    {
        myCharacter = character;
        (Obj.Position, Obj.Rotation, Obj.LocalScale) = (character.Obj.Position, character.Obj.Rotation, character.Obj.LocalScale);
        this.Listen(character.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        this.Listen(character.myCharacterEntity!, nameof(CharacterEntity.OnPropUpdated), FitScale);
    }

    public void Move(Vector3 dir, float dist, float speed)
    {
        (myMoveDir, myMoveDist) = (dir, dist);
        mySpeed = speed;
        myMoving = true;
    }

    public void Stop() => myMoving = false;
    public void SetSpeed(float speed) => mySpeed = speed;

    void FitScale(CharacterEntity entity) => Obj.LocalScale = new(entity.GetFloatProp(PropType.Scale));

    /// <summary>
    /// Stops if the new action ends the character's own run. An action that also prevents running only suspends the prediction, which
    /// continues afterwards.
    /// </summary>
    void ActionStarted(SceneObject obj, BaseAction action)
    {
        var table = StateMutexManager.Instance;
        if (action.myType == MyActionType.Move || table.GetBehaviour(action.myType, MyActionType.Move) == ActionBehaviour.Discard) return;
        if (table.GetBehaviour(MyActionType.Move, action.myType) != ActionBehaviour.Immediate) return;
        Stop();
        Obj.Position = obj.Position;
    }

    protected override void EachFrame()
    {
        if (!myCharacter.IsAlive()) return;
        if (!myCharacter.myActionAgent.CanDoAction(MyActionType.Move)) Obj.Position = myCharacter.Obj.Position;
        else if (myMoving)
        {
            var step = MathF.Min(myMoveDist, Time.Delta * mySpeed);
            DoMove(myMoveDir * step, onGround: true);
            myMoveDist -= step;
            myMoving = myMoveDist > 0.01f;
        }
    }

    /// <param name="onGround">Whether to stay on the ground, whatever the vertical component of the movement is.</param>
    public void DoMove(Vector3 dir, bool onGround)
    {
        if (onGround) dir.Y = 0;
        var from = Obj.Position;
        myCharacterController.Move(dir);
        var movement = Obj.Position - from;
        if (onGround) movement.Y = 0;
        myMoveDeviation += movement - dir;
        TryFixPosition();
        if (onGround && !myCharacterController.IsOnFloor) myCharacterController.Move(new(0, -dir.Length(), 0));
    }

    public void TryFixPosition()
    {
        if (Time.Seconds - myLastFixTime < myFixPositionDuration || myMoveDeviation.Length() < myFixPositionDist) return;
        (myLastFixTime, myMoveDeviation) = (Time.Seconds, Vector3.Zero);
    }
}

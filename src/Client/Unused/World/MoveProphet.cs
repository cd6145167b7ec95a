using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Goes ahead of a character, to tell where a straight run would lead it. Only solid things stop it. As long as the character can't run, it
/// stays with him.
/// </summary>
public sealed class MoveProphet : Component
{
    Vector3 myMoveDir;
    float myMoveDist, mySpeed;
    double myLastFixTime;
    MyCharacter? myCharacter;

    /// <summary>Its own body, which should bump into walls but not into characters.</summary>
    public CharacterController myCharacterController;

    /// <summary>
    /// What has led it off its way is forgotten once it has come to so much, though not more often than every so many seconds.
    /// </summary>
    public float myFixPositionDist = 0.2f, myFixPositionDuration = 0.2f;

    public bool myMoving { get; set; }

    /// <summary>How far solid things have led it off its way lately.</summary>
    public Vector3 myMoveDeviation { get; private set; }

    /// <summary>Binds it to a character, where that is now. Without one it does nothing.</summary>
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

    /// <summary>What ends the run of the character ends its own, too.</summary>
    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Move) return;
        if (StateMutexManager.Instance.GetBehaviour(MyActionType.Move, action.myType) != ActionBehaviour.Immediate) return;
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

    /// <param name="onGround">Whether it stays on the ground, whatever the way says.</param>
    public void DoMove(Vector3 dir, bool onGround)
    {
        if (onGround) dir.Y = 0;
        var from = Obj.Position;
        myCharacterController.Move(dir);
        var way = Obj.Position - from;
        if (onGround) way.Y = 0;
        myMoveDeviation += way - dir;
        TryFixPosition();
        if (onGround && !myCharacterController.IsOnFloor) myCharacterController.Move(new(0, -dir.Length(), 0));
    }

    public void TryFixPosition()
    {
        if (Time.Seconds - myLastFixTime < myFixPositionDuration || myMoveDeviation.Length() < myFixPositionDist) return;
        (myLastFixTime, myMoveDeviation) = (Time.Seconds, Vector3.Zero);
    }
}

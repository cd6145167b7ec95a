using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves, slides and turns a character. The server and all clients compute the same trajectory from a few parameters. If the character
/// isn't where the trajectory starts, its position is corrected, smoothly if the distance is small.
/// </summary>
public sealed partial class MoveAgent : Component
{
    /// <summary>Longer moves are split, so that the character can't jump over anything.</summary>
    const float MaxStepDistance = 2;

    /// <summary>Maximum number of steps into which a move is split, whatever speed a server sends.</summary>
    const int MaxSubsteps = 50;

    /// <summary>How far an obstacle may block a correction before the character is moved past it.</summary>
    const float MaxBlockedDistance = 0.3f;

    /// <summary>
    /// How far others may push the character off its trajectory before it returns. This is more than the server allows, so that the server
    /// can correct the trajectory first.
    /// </summary>
    const float MaxDeviation = 0.75f;

    /// <summary>Navigation area that no character may enter.</summary>
    const uint ForbiddenArea = 8;

    static readonly MyActionType[] immobileActionTypes = [MyActionType.Die, MyActionType.Catched, MyActionType.Fall, MyActionType.Disable];

    MoveTrajectory trajectory;
    Vector3 myPreviousPos, myDeviation, myFixDir;
    float myMoveTime, myMoveDist, myFixDist, myBlockedDist;

    /// <summary>Where the character would be if no others had been in its way. On the server, the others may have been elsewhere.</summary>
    Vector3 unblockedPos;

    /// <summary>Whether the current correction takes the character through obstacles.</summary>
    bool ignoresObstacles;

    SceneObject? rushEffect;
    Game? game;

    public MyCharacter myCharacter;

    /// <summary>
    /// Replaces <see cref="myNavAgent"/> if set, so that the character also collides with objects that aren't part of the map.
    /// </summary>
    public CharacterController? myCharacterController;
    public NavAgent myNavAgent;

    /// <summary>Distances from the expected position above which the character is corrected smoothly or immediately.</summary>
    public float mySmoothFixDist = 0.1f, myImmediaFixDist = 1;

    /// <summary>Speed of smooth corrections, in units per second.</summary>
    public float myFixSpeed = 0.5f;

    public float mySplitMoveDist = MaxStepDistance;

    /// <summary>Squared distance from the trajectory at which <see cref="OnMoveDeviation"/> is raised.</summary>
    public float mySqrDeviationThreshold = 0.25f;

    /// <summary>
    /// Raised when walls or other characters have pushed the character off its trajectory, and again every frame until it starts a new
    /// move.
    /// </summary>
    public event Action<MyCharacter>? OnMoveDeviation;
    public event Action<MyCharacter>? OnStop;

    public bool myMoving { get; set; }
    public bool mySliding { get; set; }

    // Parameters of the current move, as sent in its action entity. The integers are fixed-point numbers: 10000 means 1.

    public int myAcc { get; private set; }
    public int myDec { get; private set; }
    public float myStartSpd => trajectory.StartSpeed;
    public float myStartNSpd => trajectory.LateralSpeed;
    public Vector3 myStartNDir => trajectory.LateralDir;
    public Vector3 myPreferDir => trajectory.Dir;
    public float myPreferSpd => trajectory.Speed;
    public int mySlideDec { get; set; }

    /// <summary>Current velocity of the trajectory, in units per second.</summary>
    public Vector3 Velocity => myMoving || mySliding ? trajectory.VelocityAt(myMoveTime) : Vector3.Zero;

    CharacterEntity Entity => myCharacter.myCharacterEntity!;
    bool IsLocalPlayer => MeManager.MainCharacter == myCharacter;

    // ---- moving

    /// <summary>Starts a predicted move that continues the character's current motion. Its parameters can be read afterwards.</summary>
    /// <param name="turnTime">In seconds; negative for the character's own turn time.</param>
    public void Move(bool rush, Vector3 startPos, Vector3 dir, float dist, long startTime, float turnTime)
    {
        var velocity = Velocity;
        var isRushing = rush || velocity.Length() > GetSpeed(false);
        var acc = Entity.GetProp(isRushing ? PropType.RushAcc : PropType.Acceleration);
        var dec = Entity.GetProp(isRushing ? PropType.RushDec : PropType.Deceleration);
        var redirected = MoveTrajectory.Redirect(velocity, dir, GetSpeed(rush), Formula.Int2Float(acc), Formula.Int2Float(dec));
        Begin(rush, startPos, dist, redirected, acc, dec, turnTime);
    }

    /// <summary>Starts a move with the parameters of its action entity.</summary>
    public void Move(bool rush, Vector3 startPos, Vector3 dir, float dist, float speed, int acc, int dec,
        float startSpd, float nSpd, Vector3 nDir, long startTime, float turnTime)
    {
        var received = new MoveTrajectory(dir, speed, startSpd, Formula.Int2Float(acc), nDir, nSpd, Formula.Int2Float(dec));
        Begin(rush, startPos, dist, received, acc, dec, turnTime);
    }

    void Begin(bool rush, Vector3 startPos, float dist, MoveTrajectory newTrajectory, int acc, int dec, float turnTime)
    {
        TryFixOnNav();
        ShowRush(rush);
        (myAcc, myDec) = (acc, dec);
        trajectory = newTrajectory;
        myMoveDist = dist;
        myMoveTime = 0;
        (myMoving, mySliding) = (true, false);
        if (CanTurn()) Turn(trajectory.Dir, turnTime);
        SetRunAnim(trajectory.Dir, myTurnDir, trajectory.Speed);
        CorrectPosition(startPos);
        myPreviousPos = myDeviation = Vector3.Zero;
    }

    public void Stop(Vector3 pos, bool allowSlide)
    {
        myMoving = false;
        if (allowSlide) Slide();
        else trajectory = default;
        StopRunAnim();
        // Finish a quick turn, because the character already faces the new direction on the server.
        if (!IsImmediateTurn() && CanTurn()) StopTurning();
        ShowRush(false);
        OnStop?.Invoke(myCharacter);
    }

    /// <summary>Stops all motion immediately.</summary>
    public void Halt()
    {
        CancelCorrection();
        mySliding = false;
        trajectory = default;
        if (myMoving) Stop(myCharacter.Obj.Position, allowSlide: false);
    }

    /// <summary>Called when the character has been placed elsewhere, because its current correction no longer applies there.</summary>
    public void CancelCorrection()
    {
        // Don't leave the character inside an obstacle.
        if (ignoresObstacles) myCharacter.Obj.Position = myNavAgent.FindNearestWalkable(myCharacter.Obj.Position);
        ignoresObstacles = false;
        myFixDist = 0;
        unblockedPos = myCharacter.Obj.Position;
    }

    /// <summary>Lets the current motion slide to a stop.</summary>
    public void Slide()
    {
        // Velocity can't be used here: it is zero after a move has just been stopped.
        var velocity = trajectory.VelocityAt(myMoveTime);
        mySlideDec = Entity.GetProp(velocity.Length() > GetSpeed(false) ? PropType.RushDec : PropType.Deceleration);
        Slide(myCharacter.Obj.Position, velocity, mySlideDec);
    }

    /// <param name="vec">The initial velocity.</param>
    /// <param name="Dec">10000 means one unit per second squared.</param>
    public void Slide(Vector3 startPos, Vector3 vec, int Dec)
    {
        if (myMoving) Stop(startPos, false);
        trajectory = MoveTrajectory.Slide(vec, Formula.Int2Float(Dec));
        myMoveTime = 0;
        mySliding = true;
        myPreviousPos = myDeviation = Vector3.Zero;
        CorrectPosition(startPos);
    }

    public void EndSlide(Vector3 pos)
    {
        mySliding = false;
        if (Vector3.Distance(pos, myCharacter.Obj.Position) > myImmediaFixDist) myCharacter.SetPosition(pos);
    }

    /// <summary>Restarts the run animation after another one has played.</summary>
    public void RestoreMove()
    {
        if (myMoving) SetRunAnim(trajectory.Dir, myTurnDir, trajectory.Speed);
    }

    public float GetSpeed(bool rush) => Formula.Int2Float(Entity.GetSpeed(rush));

    public bool CanMove() => myCharacterController?.IsOnFloor ?? true;

    protected override void EachFrame()
    {
        if (myFixDist > 0.01f) ApplyCorrection();
        if (!myMoving && !mySliding) return;
        // Move by differences instead of to absolute positions, so that a correction also shifts the rest of the trajectory.
        myMoveTime += Time.Delta;
        var displacement = trajectory.DisplacementAt(myMoveTime);
        var step = displacement - myPreviousPos;
        myPreviousPos = displacement;
        Advance(step);
        if (myMoving)
        {
            myCharacter.myAnimationController.UpdateRunState();
            myMoveDist -= step.Length();
            if (myMoveDist <= 0.01f) Stop(myCharacter.Obj.Position, allowSlide: IsLocalPlayer);
        }
        else if (trajectory.HasStoppedAt(myMoveTime))
        {
            mySliding = false;
            // Toys stand where the server has them, even if others have pushed them aside here.
            if (!IsLocalPlayer) CorrectPosition(unblockedPos);
        }
    }

    /// <summary>Follows the trajectory, and returns to it if others have pushed the character away.</summary>
    void Advance(Vector3 step)
    {
        if (!GetMoveEnable()) return;
        var from = unblockedPos;
        unblockedPos = myNavAgent.MoveAlone(from, step);
        if (ignoresObstacles) myCharacter.Obj.Position += unblockedPos - from;
        else DoMove(step, onGround: true, allowSplit: true);
        var isCorrecting = myFixDist > 0.01f;
        if (!IsLocalPlayer && !isCorrecting && Vector3.Distance(unblockedPos, myCharacter.Obj.Position) > MaxDeviation)
            CorrectPosition(unblockedPos);
    }

    void ApplyCorrection()
    {
        if (!GetMoveEnable()) return;
        var from = myCharacter.Obj.Position;
        // If another character is blocked on the server but not here, it would run away from a slower correction.
        var speed = IsLocalPlayer ? myFixSpeed : MathF.Max(myFixSpeed, -Vector3.Dot(Velocity, myFixDir));
        var step = MathF.Min(myFixDist, Time.Delta * speed);
        myFixDist -= step;
        if (ignoresObstacles)
        {
            myCharacter.Obj.Position += myFixDir * step;
            ignoresObstacles = myFixDist > 0.01f;
            return;
        }
        DoMove(myFixDir * step, onGround: false, allowSplit: true);
        if (Vector3.Dot(myCharacter.Obj.Position - from, myFixDir) >= step / 2) return;
        myBlockedDist += step;
        if (myBlockedDist < MaxBlockedDistance) return;
        // On the server, the character passed the obstacle that blocks it here, so move it through the obstacle.
        var offset = unblockedPos - myCharacter.Obj.Position;
        myFixDist = offset.Length();
        myFixDir = Space.NormalizeOrZero(offset);
        ignoresObstacles = myFixDist > 0.01f;
    }

    /// <summary>Brings the character to its position on the server, smoothly if the distance is small.</summary>
    public void CorrectPosition(Vector3 startPos)
    {
        var offset = startPos - myCharacter.Obj.Position;
        var distance = offset.Length();
        if (distance > myImmediaFixDist)
        {
            myCharacter.SetPosition(startPos);
            return;
        }
        // This replaces any earlier correction, which would move the character away again.
        unblockedPos = startPos;
        myBlockedDist = 0;
        myFixDist = distance > mySmoothFixDist ? distance : 0;
        myFixDir = Space.NormalizeOrZero(offset);
        ignoresObstacles &= myFixDist > 0;
    }

    /// <summary>Moves the character, as far as obstacles allow.</summary>
    /// <param name="dir">The displacement.</param>
    /// <param name="onGround">Whether the character stays on the ground, whatever the height of the displacement.</param>
    /// <param name="allowSplit">Whether a long move is split into steps.</param>
    public void DoMove(Vector3 dir, bool onGround, bool allowSplit)
    {
        var length = dir.Length();
        if (!float.IsFinite(length)) return;
        if (allowSplit && length > MaxStepDistance)
        {
            DebugUtils.AssertPositive(mySplitMoveDist, nameof(mySplitMoveDist));
            dir /= length;
            var steps = (int)MathF.Min(length / mySplitMoveDist, MaxSubsteps);
            for (var i = 0; i < steps; i++) DoMove(dir * mySplitMoveDist, onGround, allowSplit: false);
            DoMove(dir * (length % mySplitMoveDist), onGround, allowSplit: false);
            return;
        }
        if (onGround) dir.Y = 0;
        if (myCharacterController is { } body)
        {
            if (!body.Enabled) return;
            body.Move(dir);
            if (onGround && !body.IsOnFloor) body.Move(new(0, -length, 0));
            return;
        }
        if (!myNavAgent.Enabled) return;
        var from = myCharacter.Obj.Position;
        myNavAgent.Move(dir);
        if (!myMoving) return;
        myDeviation += myCharacter.Obj.Position - from - dir;
        if (Utils.sqrMagnitude2D(myDeviation) > mySqrDeviationThreshold) OnMoveDeviation?.Invoke(myCharacter);
    }

    void ShowRush(bool rush)
    {
        if (!rush)
        {
            TriggerManager.EndTrigger(rushEffect);
            rushEffect = null;
            return;
        }
        if (rushEffect.IsAlive() || TriggerManager.Instance is not { } effects) return;
        rushEffect = TriggerManager.Play(IsLocalPlayer ? effects.myMeRushTrigger : effects.myRushTrigger, myCharacter.Obj);
    }

    // ---- the ground

    protected override void WhenStarted()
    {
        if (myCharacter.myCharacterEntity is { } entity) myNavAgent.Radius = entity.CharacterInfo.BodyRange;
        game = MeManager.MainGame;
        if (game != null)
        {
            UpdateAreas();
            game.OnNavMaskUpdated += UpdateAreas;
        }
        // Never enable movement here: after a reconnect, a ride or flight may have disabled it already.
        if (!CanBeMoved()) myNavAgent.Enabled = false;
        TryFixOnNav();
        this.Listen(myCharacter.myActionAgent, nameof(ActionAgent.OnActionEnd), ReenableMovement);
    }

    /// <summary>Enables movement when an action that blocked it ends, because earlier requests to enable it were ignored.</summary>
    void ReenableMovement(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action != null && immobileActionTypes.Contains(action.myType)) SetMoveEnable(true);
    }

    protected override void WhenDestroyed()
    {
        game?.OnNavMaskUpdated -= UpdateAreas;
    }

    void UpdateAreas() => myNavAgent.Areas = ~(game!.NavMask | ForbiddenArea);

    void TryFixOnNav()
    {
        if (!myNavAgent.IsEnabledInTree() || myNavAgent.IsOnGround || ignoresObstacles) return;
        // Don't move a character that was knocked out in a hole: it stays down there until it respawns.
        if (myCharacter.myCharacterEntity is { Hp: 0 } && myCharacter.Obj.Position.Y < 0) return;
        LogUtils.Error($"TryFixOnNav, pre pos: {myCharacter.Obj.Position}");
        myCharacter.Obj.Position = myNavAgent.FindNearestWalkable(myCharacter.Obj.Position);
        LogUtils.Info($"    fix pos: {myCharacter.Obj.Position}");
        LogUtils.Info($"    fix result: {myNavAgent.IsOnGround}");
    }

    /// <summary>
    /// Enables or disables movement. Code that positions the character itself must disable it first. Requests to enable it are ignored
    /// while the character is knocked out, carried, falling or out of play.
    /// </summary>
    public void SetMoveEnable(bool enable)
    {
        if (enable && !CanBeMoved()) return;
        if (myCharacterController != null)
        {
            myCharacterController.Enabled = enable;
            return;
        }
        if (enable != myNavAgent.Enabled) CancelCorrection();
        myNavAgent.Enabled = enable;
        TryFixOnNav();
    }

    /// <summary>Whether the character is in play: not knocked out, carried, falling or disabled.</summary>
    public bool CanBeMoved()
    {
        foreach (var type in immobileActionTypes)
            if (myCharacter.myActionAgent.IsCurrentActionType(type)) return false;
        return true;
    }

    public bool GetMoveEnable() => myCharacterController?.Enabled ?? myNavAgent.Enabled;
    public float GetMoveRadius() => myCharacterController?.Radius ?? myNavAgent.Radius;
    public float GetMoveHeight() => myCharacterController?.Height ?? myNavAgent.Height;
}

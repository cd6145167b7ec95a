using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves, slides and turns a character. A move is told by a few numbers, from which every client and the server compute the same way;
/// whoever isn't where the numbers begin is led there, gently if he isn't far off.
/// </summary>
public sealed partial class MoveAgent : Component
{
    /// <summary>Longer ways are gone in pieces, so that nothing is jumped over.</summary>
    const float MaxStepDistance = 2;

    /// <summary>Nobody goes farther at once, whatever speed a server tells.</summary>
    const int MaxSubsteps = 50;

    /// <summary>So much of a glide may get lost where something stands in the way.</summary>
    const float MaxBlockedDistance = 0.3f;

    const float SlipThroughDist = 1;

    /// <summary>This area is closed to all walkers.</summary>
    const uint ForbiddenArea = 8;

    static readonly MyActionType[] immobileActionTypes = [MyActionType.Die, MyActionType.Catched, MyActionType.Fall, MyActionType.Disable];

    MoveTrajectory trajectory;
    Vector3 myPreviousPos, myDeviation, myFixDir;
    float myMoveTime, myMoveDist, myFixDist, myBlockedDist;
    SceneObject? rushEffect;
    Game? game;

    public MyCharacter myCharacter;

    /// <summary>With one the character also bumps into things that the map doesn't know.</summary>
    public CharacterController? myCharacterController;
    public NavAgent myNavAgent;

    /// <summary>
    /// Whoever is farther than the first distance from where a move begins glides there; farther than the second, he is put there.
    /// </summary>
    public float mySmoothFixDist = 0.1f, myImmediaFixDist = 1;

    /// <summary>Units a second that a character glides beside his way.</summary>
    public float myFixSpeed = 0.5f;

    public float mySplitMoveDist = MaxStepDistance;

    /// <summary>How far, squared, the ground may have led a character off his course before that is told.</summary>
    public float mySqrDeviationThreshold = 0.25f;

    /// <summary>Walls or others have led the character off his course; raised again each frame until he begins a new move.</summary>
    public event Action<MyCharacter>? OnMoveDeviation;
    public event Action<MyCharacter>? OnStop;

    public bool myMoving { get; set; }
    public bool mySliding { get; set; }

    // The numbers of the present move, which travel in its record. Those without a point count 10000 as 1.

    public int myAcc { get; private set; }
    public int myDec { get; private set; }
    public float myStartSpd => trajectory.StartSpeed;
    public float myStartNSpd => trajectory.AsideSpeed;
    public Vector3 myStartNDir => trajectory.AsideDir;
    public Vector3 myPreferDir => trajectory.Dir;
    public float myPreferSpd => trajectory.Speed;
    public int mySlideDec { get; set; }

    /// <summary>Units a second, as the course demands.</summary>
    public Vector3 Velocity => myMoving || mySliding ? trajectory.VelocityAt(myMoveTime) : Vector3.Zero;

    CharacterEntity Entity => myCharacter.myCharacterEntity!;
    bool IsLocalPlayer => MeManager.MainCharacter == myCharacter;

    // ---- moving

    /// <summary>Begins a move of the character's own making, from the motion that it is in. Afterwards its numbers can be read.</summary>
    /// <param name="turnTime">Seconds to turn in; below 0 the character's own.</param>
    public void Move(bool rush, Vector3 startPos, Vector3 dir, float dist, long startTime, float turnTime)
    {
        var velocity = Velocity;
        var rushes = rush || velocity.Length() > GetSpeed(false);
        var acc = Entity.GetProp(rushes ? PropType.RushAcc : PropType.Acceleration);
        var dec = Entity.GetProp(rushes ? PropType.RushDec : PropType.Deceleration);
        var turned = MoveTrajectory.Redirect(velocity, dir, GetSpeed(rush), Formula.Int2Float(acc), Formula.Int2Float(dec));
        Begin(rush, startPos, dist, turned, acc, dec, turnTime);
    }

    /// <summary>Begins a move by the numbers of its record.</summary>
    public void Move(bool rush, Vector3 startPos, Vector3 dir, float dist, float speed, int acc, int dec,
        float startSpd, float nSpd, Vector3 nDir, long startTime, float turnTime)
    {
        var told = new MoveTrajectory(dir, speed, startSpd, Formula.Int2Float(acc), nDir, nSpd, Formula.Int2Float(dec));
        Begin(rush, startPos, dist, told, acc, dec, turnTime);
    }

    void Begin(bool rush, Vector3 startPos, float dist, MoveTrajectory newCourse, int acc, int dec, float turnTime)
    {
        TryFixOnNav();
        ShowRush(rush);
        (myAcc, myDec) = (acc, dec);
        trajectory = newCourse;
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
        if (CanTurn()) StopTurning();
        ShowRush(false);
        OnStop?.Invoke(myCharacter);
    }

    /// <summary>Stands still at once.</summary>
    public void Halt()
    {
        mySliding = false;
        trajectory = default;
        if (myMoving) Stop(myCharacter.Obj.Position, allowSlide: false);
    }

    /// <summary>The character was put elsewhere: an earlier correction means nothing there.</summary>
    public void CancelCorrection() => myFixDist = 0;

    /// <summary>Lets the motion under way die out.</summary>
    public void Slide()
    {
        // A move that was just stopped is still under way.
        var velocity = trajectory.VelocityAt(myMoveTime);
        mySlideDec = Entity.GetProp(velocity.Length() > GetSpeed(false) ? PropType.RushDec : PropType.Deceleration);
        Slide(myCharacter.Obj.Position, velocity, mySlideDec);
    }

    /// <param name="vec">The velocity at the start.</param>
    /// <param name="Dec">How quickly it dies out; 10000 is one unit a second each second.</param>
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

    /// <summary>Applies the run animation again, after something else has played.</summary>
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
        // Differences rather than places: a correction shifts the rest of the way with it.
        myMoveTime += Time.Delta;
        var covered = trajectory.DisplacementAt(myMoveTime);
        var way = covered - myPreviousPos;
        myPreviousPos = covered;
        DoMove(way, onGround: true, allowSplit: true);
        if (myMoving)
        {
            myCharacter.myAnimationController.UpdateRunState();
            myMoveDist -= way.Length();
            if (myMoveDist <= 0.01f) Stop(myCharacter.Obj.Position, allowSlide: IsLocalPlayer);
        }
        else if (trajectory.IsOverAt(myMoveTime)) mySliding = false;
    }

    void ApplyCorrection()
    {
        var from = myCharacter.Obj.Position;
        var step = MathF.Min(myFixDist, Time.Delta * myFixSpeed);
        DoMove(myFixDir * step, onGround: false, allowSplit: true);
        myFixDist -= step;
        if (Vector3.Dot(myCharacter.Obj.Position - from, myFixDir) >= step / 2) return;
        myBlockedDist += step;
        if (myBlockedDist < MaxBlockedDistance) return;
        // The server has let him pass what holds him up here: on the move he slips through, else or from afar he is put behind it.
        if (myFixDist < SlipThroughDist && (myMoving || mySliding)) myCharacter.Obj.Position = from + myFixDir * step;
        else myCharacter.SetPosition(myNavAgent.Nearest(from + myFixDir * (myFixDist + myBlockedDist)));
    }

    /// <summary>Leads the character to where the server has it: gently if it isn't far off.</summary>
    public void CorrectPosition(Vector3 startPos)
    {
        var off = startPos - myCharacter.Obj.Position;
        var distance = off.Length();
        // What is left of an earlier glide would lead him away again.
        CancelCorrection();
        if (distance > myImmediaFixDist)
        {
            myCharacter.SetPosition(startPos);
            return;
        }
        if (distance <= mySmoothFixDist) return;
        myFixDist = distance;
        myFixDir = off / distance;
        myBlockedDist = 0;
    }

    /// <summary>Moves the character once, as far as the ground lets it.</summary>
    /// <param name="onGround">Whether it stays on the ground, whatever the way says.</param>
    /// <param name="allowSplit">Whether a long way is gone in pieces.</param>
    public void DoMove(Vector3 dir, bool onGround, bool allowSplit)
    {
        var length = dir.Length();
        if (!float.IsFinite(length)) return;
        if (allowSplit && length > MaxStepDistance)
        {
            DebugUtils.AssertPositive(mySplitMoveDist, nameof(mySplitMoveDist));
            dir /= length;
            var pieces = (int)MathF.Min(length / mySplitMoveDist, MaxSubsteps);
            for (var i = 0; i < pieces; i++) DoMove(dir * mySplitMoveDist, onGround, allowSplit: false);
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
        // Whoever came back in the middle of a ride or a flight has been switched off by that already.
        if (!CanBeMoved()) myNavAgent.Enabled = false;
        TryFixOnNav();
        this.Listen(myCharacter.myActionAgent, nameof(ActionAgent.OnActionEnd), ReenableMovement);
    }

    /// <summary>Whatever ended meanwhile was refused to switch it on.</summary>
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
        if (!myNavAgent.IsEnabledInTree() || myNavAgent.IsOnGround) return;
        // Who is knocked out in a hole stays down there until he is back.
        if (myCharacter.myCharacterEntity is { Hp: 0 } && myCharacter.Obj.Position.Y < 0) return;
        // Whoever slips through something stands in it for a moment.
        if (myFixDist <= 0.01f) LogUtils.Error($"TryFixOnNav, pre pos: {myCharacter.Obj.Position}");
        myCharacter.Obj.Position = myNavAgent.Nearest(myCharacter.Obj.Position);
        LogUtils.Info($"    fix pos: {myCharacter.Obj.Position}");
        LogUtils.Info($"    fix result: {myNavAgent.IsOnGround}");
    }

    /// <summary>
    /// Whether the character can be moved. Whoever places it himself switches this off meanwhile; it stays off as long as it is knocked
    /// out, carried, falling or taken out of play.
    /// </summary>
    public void SetMoveEnable(bool enable)
    {
        if (enable && !CanBeMoved()) return;
        if (myCharacterController != null)
        {
            myCharacterController.Enabled = enable;
            return;
        }
        myNavAgent.Enabled = enable;
        TryFixOnNav();
    }

    bool CanBeMoved()
    {
        foreach (var type in immobileActionTypes)
            if (myCharacter.myActionAgent.IsCurrentActionType(type)) return false;
        return true;
    }

    public bool GetMoveEnable() => myCharacterController?.Enabled ?? myNavAgent.Enabled;
    public float GetMoveRadius() => myCharacterController?.Radius ?? myNavAgent.Radius;
    public float GetMoveHeight() => myCharacterController?.Height ?? myNavAgent.Height;
}

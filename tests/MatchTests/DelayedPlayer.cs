using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// A simulated player who keeps trying to hit a chosen enemy, with Mop's trick or a thrown pan, and chases enemies in between. The
/// player sees enemies a fifth of a second late. With a held key, the player runs towards the target before releasing it. The toy takes no
/// damage, because otherwise it would be knocked out about half of the time.
/// </summary>
sealed class DelayedPlayer
{
    const int DelaySteps = 6, Pan = 301;

    /// <summary>Duration of a tap and of a drag, in steps.</summary>
    const int TapSteps = 3, DragSteps = 15;

    /// <summary>Maximum wait for the toy to face the target, wait for a hit to be seen, and pause between attempts, in steps.</summary>
    const int MaxAimSteps = 36, HitWaitSteps = 36, PauseSteps = 8;

    static readonly Vector2 dragStart = new(700, 300);

    readonly Key key;
    readonly Aiming aiming;
    readonly Random random = new(1);
    readonly HashSet<Key> heldKeys = [];
    readonly Queue<Dictionary<int, Vector3>> history = [];

    /// <summary>Id of the target, or 0 between two attempts.</summary>
    int targetId;
    int step, phaseStart;
    bool isReleased, hasHit;
    Vector3 targetPos;
    Vector2 pointer;

    public DelayedPlayer(Match match, Key key, Aiming aiming)
    {
        (Match, this.key, this.aiming) = (match, key, aiming);
        var skill = key == Key.J ? 13011 : 11101;
        MeManager.MainGame!.OnHit += (source, target, _, id, _, _, _, _, _, _) =>
            hasHit |= target == targetId && source == Toy.Id && id == skill;
    }

    public Match Match { get; }
    public int Attempts { get; private set; }
    public int Hits { get; private set; }

    static MyCharacter Me => MeManager.MainCharacter!;
    static Vector3 OwnPos => Me.Obj.Position;
    static SkillPanel Panel => SkillPanel.Instance!;
    CharacterEntity Toy => Match.Game.Find<CharacterEntity>(MeManager.MainCharacterEntity!.Id)!;
    bool Throws => key == Key.J;
    DragSkillButton Button => Throws ? Panel.myBtnA : Panel.myCharacterSkillBtn.mySkillBtn.myButton;

    /// <summary>Must be called after each step of the game.</summary>
    public void Step()
    {
        step++;
        history.Enqueue(Enemies());
        if (history.Count <= DelaySteps) return;
        var enemies = history.Dequeue();
        if (Toy.Health <= 0)
        {
            // The toy has fallen into a hole.
            Cancel();
            return;
        }
        Toy.Hp = CharacterEntity.FullHp;
        if (targetId == 0) ChooseTarget(enemies);
        else if (isReleased)
        {
            if (step - phaseStart > HitWaitSteps) FinishAttempt();
        }
        else
        {
            targetPos = enemies.GetValueOrDefault(targetId, targetPos);
            Aim();
        }
    }

    /// <summary>Aborts an attempt that has begun, without counting it.</summary>
    public void Cancel()
    {
        if (targetId != 0 && !isReleased) Release();
        targetId = 0;
        Walk(Vector3.Zero);
    }

    static Dictionary<int, Vector3> Enemies()
    {
        var side = Me.myCharacterEntity!.Faction;
        var enemies = from toy in MyGame.Instance!.myCharacters
                      where toy is { Health: > 0, CanBeHit: true } && toy.Faction != side && toy.IsSeenBy(side)
                      select toy;
        return enemies.ToDictionary(toy => toy.Id, toy => toy.MyCharacter!.Obj.Position);
    }

    void ChooseTarget(Dictionary<int, Vector3> enemies)
    {
        if (Throws) EquipPan();
        else
            foreach (var toy in new[] { Toy, Me.myCharacterEntity! }) toy.SetAnger(toy.GetProp(PropType.MaxAnger));
        var near = enemies.Where(other => CanReach(other.Value)).ToList();
        if (near.Count == 0 || !IsReady())
        {
            if (step % 5 == 0) Chase(enemies);
            return;
        }
        (targetId, targetPos) = near[random.Next(near.Count)];
        (isReleased, hasHit) = (false, false);
        phaseStart = step;
        if (aiming == Aiming.Dragged)
        {
            pointer = dragStart;
            Button.PointerPressed(new() { PressPosition = dragStart, Position = pointer });
        }
        else RunningGame.Press(key, true);
        Walk(targetPos - OwnPos);
    }

    /// <summary>Whether a position is within range, neither too near nor too far, with no wall in between.</summary>
    bool CanReach(Vector3 other)
    {
        var (min, max) = Throws ? (1.8f, 5.5f) : (1.5f, 5);
        var distance = Vector3.Distance(other, OwnPos);
        if (distance < min || distance > max) return false;
        return Match.Movement.Ground.Raycast(OwnPos, Space.NormalizeOrZero(other - OwnPos), distance, Match.Game.NavMask) == null;
    }

    bool IsReady()
    {
        if (step - phaseStart < PauseSteps) return false;
        if (Throws && Me.myEquipAgent.myWeapon == null) return false;
        return Server.MatchActions.CanStart(Toy, Throws ? MyActionType.Throw : MyActionType.Skill);
    }

    void Aim()
    {
        var heldSteps = step - phaseStart;
        if (aiming == Aiming.Dragged)
        {
            var goal = (targetPos - OwnPos) / MyControlManager.Instance!.myAimScale;
            if (heldSteps > TapSteps) pointer = Vector2.Lerp(pointer, dragStart + new Vector2(goal.X, goal.Z), 0.5f);
            Button.Dragged(new() { PressPosition = dragStart, Position = pointer });
        }
        else if (aiming == Aiming.Held) Walk(targetPos - OwnPos);
        var isDone = aiming switch
        {
            Aiming.Tapped => heldSteps >= TapSteps,
            Aiming.Dragged => heldSteps >= DragSteps,
            _ => heldSteps >= DragSteps && FacesTarget || heldSteps >= MaxAimSteps,
        };
        if (isDone) Release();
    }

    /// <summary>Whether the toy faces the target as exactly as the keys for eight directions allow.</summary>
    bool FacesTarget => MathF.Abs(Space.DeltaAngle(Space.Yaw(Me.Obj.Forward), Space.Yaw(targetPos - OwnPos))) < 23;

    void Release()
    {
        if (aiming == Aiming.Dragged) Button.PointerReleased(new() { PressPosition = dragStart, Position = pointer });
        else RunningGame.Press(key, false);
        isReleased = true;
        phaseStart = step;
    }

    void FinishAttempt()
    {
        Attempts++;
        if (hasHit) Hits++;
        targetId = 0;
        phaseStart = step;
    }

    void EquipPan()
    {
        if (step % 10 != 0 || Match.Game.GetEntity(Toy.Weapon)?.Info.ClassId == Pan) return;
        Match.Execute(() =>
        {
            if (Match.Game.GetEntity(Toy.Weapon) is { } other) Match.Remove(other);
            Match.Holding.EquipNew(Toy, Pan);
        });
    }

    void Chase(Dictionary<int, Vector3> enemies)
    {
        var goal = enemies.Count == 0 ? Vector3.Zero : enemies.Values.MinBy(other => Vector3.Distance(other, OwnPos));
        if (Vector3.Distance(goal, OwnPos) < 1.5f)
        {
            Walk(OwnPos - goal);
            return;
        }
        var corners = Match.PathFinder.FindPath(Toy.Pos, goal).SkipWhile(corner => Vector3.Distance(corner, Toy.Pos) < 0.35f);
        Walk(corners.FirstOrDefault(goal) - OwnPos);
    }

    void Walk(Vector3 direction)
    {
        var dir = Space.NormalizeOrZero(direction with { Y = 0 });
        foreach (var (arrow, arrowDir) in RunningGame.MoveKeys)
        {
            var isWanted = Vector3.Dot(dir, arrowDir) > 0.38f;
            var isChanged = isWanted ? heldKeys.Add(arrow) : heldKeys.Remove(arrow);
            if (isChanged) RunningGame.Press(arrow, isWanted);
        }
    }
}

using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// Tries again and again to hit an enemy whom he has chosen, with the trick of Mop or a thrown pan, and runs after the others in between.
/// He sees all but his own toy a fifth of a second late: enemies, and the mark. Nothing hurts him, or he would lie about half of the time.
/// </summary>
sealed class LatePlayer
{
    const int Late = 6, Pan = 301;

    /// <summary>Steps of a tap and of a drag.</summary>
    const int Tap = 3, Drag = 15;

    /// <summary>Steps that he waits for the mark to be right, until a hit is seen, and between two tries.</summary>
    const int Patience = 36, Result = 36, Rest = 8;

    static readonly Vector2 middle = new(700, 300);

    readonly Key key;
    readonly Aiming way;
    readonly Random random = new(1);
    readonly HashSet<Key> down = [];
    readonly Queue<(Dictionary<int, Vector3> Enemies, Vector3? Mark, Vector3 Own)> seen = [];

    /// <summary>Whom he means; 0 between two tries.</summary>
    int meant;
    int step, since;
    bool isReleased, hasHit;
    Vector3 place;
    Vector2 pointer;

    public LatePlayer(Match match, Key key, Aiming way)
    {
        (Match, this.key, this.way) = (match, key, way);
        var skill = key == Key.J ? 13011 : 11101;
        MeManager.MainGame!.OnHit += (source, target, _, id, _, _, _, _, _, _) =>
            hasHit |= target == meant && source == Toy.Id && id == skill;
    }

    public Match Match { get; }
    public int Tries { get; private set; }
    public int Hits { get; private set; }

    static MyCharacter Me => MeManager.MainCharacter!;
    static Vector3 Here => Me.Obj.Position;
    static SkillPanel Panel => SkillPanel.Instance!;
    CharacterEntity Toy => Match.Game.Find<CharacterEntity>(MeManager.MainCharacterEntity!.Id)!;
    bool Throws => key == Key.J;
    DragSkillButton Button => Throws ? Panel.myBtnA : Panel.myCharacterSkillBtn.mySkillBtn.myButton;

    /// <summary>After each step of the game.</summary>
    public void Step()
    {
        step++;
        seen.Enqueue((Enemies(), meant == 0 ? null : Scenes.Find<SkillIndicate>(inactiveToo: true)?.Obj.Position, Here));
        if (seen.Count <= Late) return;
        var (enemies, mark, own) = seen.Dequeue();
        if (Toy.Health <= 0)
        {
            // He has fallen into a hole.
            LetGo();
            return;
        }
        Toy.Hp = CharacterEntity.FullHp;
        if (meant == 0) Choose(enemies);
        else if (isReleased)
        {
            if (step - since > Result) Count();
        }
        else
        {
            place = enemies.GetValueOrDefault(meant, place);
            Aim(mark, own);
        }
    }

    /// <summary>Ends a try that has begun. It doesn't count.</summary>
    public void LetGo()
    {
        if (meant != 0 && !isReleased) Release();
        meant = 0;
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

    void Choose(Dictionary<int, Vector3> enemies)
    {
        if (Throws) Arm();
        else
            foreach (var toy in new[] { Toy, Me.myCharacterEntity! }) toy.SetAnger(toy.GetProp(PropType.MaxAnger));
        var near = enemies.Where(other => CanReach(other.Value)).ToList();
        if (near.Count == 0 || !IsReady())
        {
            if (step % 5 == 0) RunAfter(enemies);
            return;
        }
        (meant, place) = near[random.Next(near.Count)];
        (isReleased, hasHit) = (false, false);
        since = step;
        if (way == Aiming.Dragged)
        {
            pointer = middle;
            Button.PointerPressed(new() { PressPosition = middle, Position = pointer });
        }
        else RunningGame.Press(key, true);
        Walk(place - Here);
    }

    /// <summary>Whether somebody is far enough away and near enough, with no wall between.</summary>
    bool CanReach(Vector3 other)
    {
        var (least, most) = Throws ? (1.8f, 5.5f) : (1.5f, 5);
        var far = Vector3.Distance(other, Here);
        if (far < least || far > most) return false;
        return Match.Movement.Ground.Raycast(Here, Space.Normal(other - Here), far, Match.Game.NavMask) == null;
    }

    bool IsReady()
    {
        if (step - since < Rest) return false;
        if (Throws && Me.myEquipAgent.myWeapon == null) return false;
        return Server.MatchActions.CanStart(Toy, Throws ? MyActionType.Throw : MyActionType.Skill);
    }

    void Aim(Vector3? mark, Vector3 own)
    {
        var held = step - since;
        var isRight = mark is { } shown && IsOnHim(shown, own);
        if (way == Aiming.Dragged)
        {
            var goal = (place - Here) / MyControlManager.Instance!.myAimScale;
            if (held > Tap) pointer = Vector2.Lerp(pointer, middle + new Vector2(goal.X, goal.Z), 0.5f);
            Button.Dragged(new() { PressPosition = middle, Position = pointer });
        }
        else if (way == Aiming.Held && mark != null && !isRight) Walk(place - Here);
        var isOver = way switch
        {
            Aiming.Tapped => held >= Tap,
            Aiming.Dragged => held >= Drag,
            _ => isRight || held >= Patience,
        };
        if (isOver) Release();
    }

    /// <summary>The mark of a throw lies where it lands, behind him.</summary>
    bool IsOnHim(Vector3 mark, Vector3 own)
    {
        if (!Throws) return Vector3.Distance(mark, place) < 0.7f;
        return MathF.Abs(Space.Turn(Space.Yaw(mark - own), Space.Yaw(place - own))) < 15;
    }

    void Release()
    {
        if (way == Aiming.Dragged) Button.PointerReleased(new() { PressPosition = middle, Position = pointer });
        else RunningGame.Press(key, false);
        isReleased = true;
        since = step;
    }

    void Count()
    {
        Tries++;
        if (hasHit) Hits++;
        meant = 0;
        since = step;
    }

    void Arm()
    {
        if (step % 10 != 0 || Match.Game.GetEntity(Toy.Weapon)?.Info.ClassId == Pan) return;
        Match.Execute(() =>
        {
            if (Match.Game.GetEntity(Toy.Weapon) is { } other) Match.Remove(other);
            Match.Holding.EquipNew(Toy, Pan);
        });
    }

    void RunAfter(Dictionary<int, Vector3> enemies)
    {
        var goal = enemies.Count == 0 ? Vector3.Zero : enemies.Values.MinBy(other => Vector3.Distance(other, Here));
        if (Vector3.Distance(goal, Here) < 1.5f)
        {
            Walk(Here - goal);
            return;
        }
        var corners = Match.PathFinder.FindPath(Toy.Pos, goal).SkipWhile(corner => Vector3.Distance(corner, Toy.Pos) < 0.35f);
        Walk(corners.FirstOrDefault(goal) - Here);
    }

    void Walk(Vector3 towards)
    {
        var dir = Space.Normal(towards with { Y = 0 });
        foreach (var (arrow, ahead) in RunningGame.Arrows)
        {
            var isWanted = Vector3.Dot(dir, ahead) > 0.38f;
            var isChanged = isWanted ? down.Add(arrow) : down.Remove(arrow);
            if (isChanged) RunningGame.Press(arrow, isWanted);
        }
    }
}

using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// Tries again and again to hit an enemy whom he has chosen, with the trick of Mop or a thrown pan, and runs after the others in between. He sees all
/// but his own toy a fifth of a second late: enemies, and the mark. Nothing hurts him, or he would lie about half of the time.
/// </summary>
sealed class LatePlayer
{
    const int Late = 6, Pan = 301;

    /// <summary>Steps: of a tap and of a drag, how long he waits for the mark to be right, until a hit is seen, and between two tries.</summary>
    const int Tap = 3, Drag = 15, Patience = 36, Result = 36, Rest = 8;

    static readonly Vector2 middle = new(700, 300);

    static readonly (Key Key, Vector3 Dir)[] arrows = [(Key.A, -Space.Right), (Key.D, Space.Right), (Key.W, Space.Forward), (Key.S, -Space.Forward)];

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
        MeManager.MainGame!.OnHit += (source, target, _, id, _, _, _, _, _, _) => hasHit |= target == meant && source == Toy.Id && id == skill;
    }

    public Match Match { get; }
    public int Tries { get; private set; }
    public int Hits { get; private set; }

    static MyCharacter Me => MeManager.MainCharacter!;
    static Vector3 Here => Me.Obj.Position;
    CharacterEntity Toy => Match.Game.Find<CharacterEntity>(MeManager.MainCharacterEntity!.Id)!;
    bool Throws => key == Key.J;
    DragSkillButton Button => Throws ? SkillPanel.Instance!.myBtnA : SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn.myButton;

    /// <summary>After each step of the game.</summary>
    public void Step()
    {
        step++;
        seen.Enqueue((Enemies(), meant == 0 ? null : Scenes.All().Select(obj => obj.Get<SkillIndicate>()).FirstOrDefault(mark => mark != null)?.Obj.Position, Here));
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

    static Dictionary<int, Vector3> Enemies() => MyGame.Instance!.myCharacters.Select(entity => entity.MyCharacter!).Where(other => other.myCharacterEntity is { Health: > 0, CanBeHit: true } toy
        && toy.Faction != Me.myCharacterEntity!.Faction && toy.IsSeenBy(Me.myCharacterEntity.Faction)).ToDictionary(other => other.myCharacterEntity!.Id, other => other.Obj.Position);

    void Choose(Dictionary<int, Vector3> enemies)
    {
        if (Throws) Arm();
        else
            foreach (var toy in new[] { Toy, Me.myCharacterEntity! }) toy.SetAnger(toy.GetProp(PropType.MaxAnger));
        var (least, most) = Throws ? (1.8f, 5.5f) : (1.5f, 5);
        var near = enemies.Where(other => Vector3.Distance(other.Value, Here) is var far && far >= least && far <= most
            && Match.Movement.Ground.Ray(Here, Space.Normal(other.Value - Here), far, Match.Game.NavMask) == null).ToList();
        if (step - since < Rest || near.Count == 0 || !Server.Actions.CanStart(Toy, Throws ? MyActionType.Throw : MyActionType.Skill) || Throws && Me.myEquipAgent.myWeapon == null)
        {
            if (step % 5 == 0) RunAfter(enemies);
            return;
        }
        ((meant, place), since, isReleased, hasHit) = (near[random.Next(near.Count)], step, false, false);
        if (way == Aiming.Dragged) Button.PointerPressed(new() { PressPosition = middle, Position = pointer = middle });
        else RunningGame.Press(key, true);
        Walk(place - Here);
    }

    void Aim(Vector3? mark, Vector3 own)
    {
        var (held, isRight) = (step - since, mark is { } shown && IsOnHim(shown, own));
        if (way == Aiming.Dragged)
        {
            var goal = (place - Here) / MyControlManager.Instance!.myAimScale;
            if (held > Tap) pointer = Vector2.Lerp(pointer, middle + new Vector2(goal.X, goal.Z), 0.5f);
            Button.Dragged(new() { PressPosition = middle, Position = pointer });
        }
        else if (way == Aiming.Held && mark != null && !isRight) Walk(place - Here);
        if (way switch { Aiming.Tapped => held >= Tap, Aiming.Dragged => held >= Drag, _ => isRight || held >= Patience }) Release();
    }

    /// <summary>The mark of a throw lies where it lands, behind him.</summary>
    bool IsOnHim(Vector3 mark, Vector3 own) => Throws ? MathF.Abs(Space.Turn(Space.Yaw(mark - own), Space.Yaw(place - own))) < 15 : Vector3.Distance(mark, place) < 0.7f;

    void Release()
    {
        if (way == Aiming.Dragged) Button.PointerReleased(new() { PressPosition = middle, Position = pointer });
        else RunningGame.Press(key, false);
        (isReleased, since) = (true, step);
    }

    void Count()
    {
        Tries++;
        if (hasHit) Hits++;
        (meant, since) = (0, step);
    }

    void Arm()
    {
        if (step % 10 != 0 || Match.Game.GetEntity(Toy.Weapon)?.Info.ClassId == Pan) return;
        Match.Present(() =>
        {
            if (Match.Game.GetEntity(Toy.Weapon) is { } other) Match.Remove(other);
            var pan = (WeaponEntity)Scenery.Make(Match.Game, Pan, Toy.Pos, Toy.Rot)!;
            Match.Add(pan);
            Match.Hands.Take(Toy, pan);
        });
    }

    void RunAfter(Dictionary<int, Vector3> enemies)
    {
        var goal = enemies.Count == 0 ? Vector3.Zero : enemies.Values.MinBy(other => Vector3.Distance(other, Here));
        Walk(Vector3.Distance(goal, Here) < 1.5f ? Here - goal
            : Match.Paths.Find(Toy.Pos, goal).SkipWhile(corner => Vector3.Distance(corner, Toy.Pos) < 0.35f).FirstOrDefault(goal) - Here);
    }

    void Walk(Vector3 towards)
    {
        var dir = Space.Normal(towards with { Y = 0 });
        foreach (var (arrow, ahead) in arrows)
            if (Vector3.Dot(dir, ahead) > 0.38f ? down.Add(arrow) : down.Remove(arrow)) RunningGame.Press(arrow, down.Contains(arrow));
    }
}

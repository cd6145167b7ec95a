using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps names and health bars readable where toys stand close together, so that none covers another one or the local player's toy. If a
/// toy stands in front of the local player's, its nameplate hangs below its feet. All others move up to avoid overlaps, but only by one
/// row, so that it stays clear whose they are. Nameplates that still don't fit fade out, those placed later first. Hidden toys reserve no
/// space, because a gap would reveal them.
/// Counters that a mode shows over the heads move with the names. In the mode where toys carry towers on their heads, everything hangs
/// below the feet instead.
/// </summary>
[LateOrder(61)]
public sealed class NameplateLayout : Component
{
    /// <summary>Space for a name with its health bar. Longer names take their own width plus the gap.</summary>
    const float Width = 96, Height = 42, Gap = 6;

    /// <summary>
    /// A toy that stands at least this much lower on the screen than the local player's is in front of it. Its nameplate then hangs this
    /// far below its feet.
    /// </summary>
    const float InFrontDistance = 34, BelowFeetOffset = 34;

    /// <summary>Height of a nameplate in modes that show a counter over the heads, and in the mode with towers.</summary>
    const float HeightWithCounter = 64, HeightWithTower = 76;

    /// <summary>
    /// In the mode with towers, distance of the health bar below the feet, and how much further than the bar the name moves down.
    /// </summary>
    const float HealthBelowFeet = 5, NameBelowHealth = 56;

    /// <summary>Space at the lower edge of the screen that is kept free for the local player's health.</summary>
    const float BottomMargin = 132;

    /// <summary>Fraction of the remaining distance that a nameplate moves per second, approximately.</summary>
    const int SmoothingRate = 14;

    /// <summary>Vertical shift and opacity of each toy's nameplate.</summary>
    readonly Dictionary<MyCharacter, (float Shift, float Opacity)> placements = [];

    /// <summary>Positions and widths of the nameplates placed so far in this frame.</summary>
    readonly List<(Vector3 Position, float Width)> occupied = [];

    /// <summary>Width of each toy's nameplate.</summary>
    readonly Dictionary<MyCharacter, float> widths = [];

    /// <summary>Depend on the mode: whether toys carry towers on their heads, and the height of each nameplate.</summary>
    bool hasTowers;
    float height;

    /// <summary>Position and width of the local player's nameplate, null while it is hidden; and the position of the toy's feet.</summary>
    (Vector3 Position, float Width)? localNameplate;
    Vector3 localFeet;

    public SceneObject myNames, myBars, mySigns;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } me || !me.IsAlive()) return;
        hasTowers = MeManager.MainGame is GameTeamMine;
        height = MeManager.MainGame switch { GameTeamMine => HeightWithTower, GameTeamStar => HeightWithCounter, _ => Height };
        occupied.Clear();
        foreach (var name in myNames.Children)
            if (name.Get<AttachNameUI>() is { myCharacter: { } character } label)
                widths[character] = MathF.Max(Width, label.myText.PreferredSize.X + Gap);
        // The layout is based on the health bars, because every character has one, whereas monsters have no name.
        PlaceLocalPlayer(me);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) is not { } toy || toy == me || !toy.IsAlive()) continue;
            if (me.IsRiding) Hide(toy, bar);
            else PlaceOther(toy, bar);
        }
        var lowerBy = hasTowers ? NameBelowHealth : 0;
        foreach (var name in myNames.Children) Move(name, lowerBy);
        foreach (var sign in mySigns.Children)
            if (sign.Get<TeamStarAttachUI>() != null) Move(sign, lowerBy);
            else if (sign.Get<CharacterEnegyUI>() != null) Move(sign);
    }

    /// <summary>Places the local player's nameplate, which never moves to avoid others.</summary>
    void PlaceLocalPlayer(MyCharacter me)
    {
        localNameplate = null;
        localFeet = UIUtils.WorldToUIPos(me.Obj.Position);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) != me) continue;
            if (hasTowers)
            {
                placements[me] = (localFeet.Y - HealthBelowFeet - bar.Position.Y, 1);
                Move(bar);
            }
            localNameplate = (bar.Position, WidthOf(me));
            occupied.Add(localNameplate.Value);
        }
    }

    void PlaceOther(MyCharacter toy, SceneObject bar)
    {
        var position = bar.Position;
        var width = WidthOf(toy);
        var feet = UIUtils.WorldToUIPos(toy.Obj.Position);
        if (hasTowers)
        {
            var below = feet.Y - HealthBelowFeet;
            position.Y = Math.Clamp(BottomMargin - Screen.Height / 2, below, below + height);
        }
        else if (CoversLocalPlayer(position, width, feet)) position.Y = feet.Y - BelowFeetOffset - (height - Height);
        // Includes the feet, so that the name is below the scores as soon as its toy is visible there.
        var drop = LabelObstacle.Drop(
            position.X - width / 2, position.X + width / 2, MathF.Min(position.Y, feet.Y), position.Y + Height / 2);
        position.Y -= drop;
        if (FindOverlap(position, width) is { } other)
        {
            var goesDown = hasTowers ? position.Y < other.Y : drop > 0;
            position.Y = other.Y + (goesDown ? -height : height);
        }
        var hasRoom = FindOverlap(position, width) == null;
        if (hasRoom) occupied.Add((position, width));
        AnimateTo(toy, position.Y - bar.Position.Y, hasRoom ? 1 : 0);
        Move(bar);
    }

    /// <summary>
    /// Fades out a nameplate while the player rides in the plane, because the names of toys on the ground would cover those on board.
    /// </summary>
    void Hide(MyCharacter toy, SceneObject bar)
    {
        AnimateTo(toy, 0, 0);
        Move(bar);
    }

    /// <summary>Whether a toy stands in front of the local player's toy and would cover it with its nameplate.</summary>
    bool CoversLocalPlayer(Vector3 name, float width, Vector3 feet)
    {
        var isInFront = feet.Y < localFeet.Y - InFrontDistance;
        if (!isInFront || localNameplate is not var (localPosition, localWidth)) return false;
        return MathF.Abs(name.X - localPosition.X) < (width + localWidth) / 2
            && name.Y < localPosition.Y + height && name.Y > localFeet.Y - height / 2;
    }

    /// <summary>Moves a nameplate smoothly to its target. A new one starts there.</summary>
    void AnimateTo(MyCharacter toy, float shift, float opacity)
    {
        if (placements.TryGetValue(toy, out var current))
        {
            var fraction = MathF.Min(1, SmoothingRate * Time.Delta);
            shift = float.Lerp(current.Shift, shift, fraction);
            opacity = float.Lerp(current.Opacity, opacity, fraction);
        }
        placements[toy] = (shift, opacity);
    }

    void Move(SceneObject element, float lowerBy = 0)
    {
        if (GetCharacter(element) is not { } toy || !placements.TryGetValue(toy, out var current)) return;
        element.Position = element.Position with { Y = element.Position.Y + current.Shift - lowerBy };
        element.Get<Group>()?.Opacity = current.Opacity;
    }

    static MyCharacter? GetCharacter(SceneObject element) => element.Get<AttachToCharacterUI>()?.myCharacter;

    float WidthOf(MyCharacter toy) => widths.GetValueOrDefault(toy, Width);

    /// <summary>Returns the position of a nameplate that would be overlapped, or null if there is none.</summary>
    Vector3? FindOverlap(Vector3 position, float width)
    {
        foreach (var (other, otherWidth) in occupied)
            if (MathF.Abs(other.X - position.X) < (width + otherWidth) / 2 && MathF.Abs(other.Y - position.Y) < height - 1) return other;
        return null;
    }
}

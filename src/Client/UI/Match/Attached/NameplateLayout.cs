using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps names and health bars readable where toys meet: none lies over another one or over the own toy. Who stands in front of him has his
/// below the feet, all others make way upwards, by one row only, so that one sees whose they are. Where there is no room, the later ones
/// fade; who is hidden takes none, so that no gap tells of him.
/// What a mode counts over heads goes with the names. Where towers stand on the heads, all this hangs below the feet instead.
/// </summary>
[LateOrder(61)]
public sealed class NameplateLayout : Component
{
    /// <summary>The room of a name with its health. Longer names take more, with a gap to the next.</summary>
    const float Width = 96, Height = 42, Gap = 6;

    /// <summary>Who stands lower than the own toy by so much is in front of him. His name then hangs so far below his feet.</summary>
    const float InFrontDistance = 34, BelowFeetOffset = 34;

    /// <summary>The room where a mode counts something over the heads, and where it does so below the feet.</summary>
    const float HeightWithCounter = 64, HeightWithTower = 76;

    /// <summary>Below the feet the health comes first, and the name hangs so far under it.</summary>
    const float HealthBelowFeet = 5, NameBelowHealth = 56;

    /// <summary>So far above the lower edge of the screen all this is clear of the own health there.</summary>
    const float BottomMargin = 132;

    /// <summary>What part of its way a name goes in a second, about.</summary>
    const int Speed = 14;

    /// <summary>How far the name of each toy is moved, and how well it is seen.</summary>
    readonly Dictionary<MyCharacter, (float Shift, float Opacity)> placements = [];

    /// <summary>Where names stand in this frame, and how wide they are.</summary>
    readonly List<(Vector3 Place, float Width)> occupied = [];

    /// <summary>The room of each toy's name from side to side.</summary>
    readonly Dictionary<MyCharacter, float> widths = [];

    /// <summary>What the mode makes of it: whether towers stand on the heads, and the room of each name.</summary>
    bool hasTowers;
    float height;

    /// <summary>The own toy's name, if it has one now, and its feet.</summary>
    (Vector3 Place, float Width)? localNameplate;
    Vector3 localFeet;

    public SceneObject myNames, myBars, mySigns;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } own || !own.IsAlive()) return;
        hasTowers = MeManager.MainGame is GameTeamMine;
        height = MeManager.MainGame switch { GameTeamMine => HeightWithTower, GameTeamStar => HeightWithCounter, _ => Height };
        occupied.Clear();
        foreach (var name in myNames.Children)
            if (name.Get<AttachNameUI>() is { myCharacter: { } named } label)
                widths[named] = MathF.Max(Width, label.myText.PreferredSize.X + Gap);
        // All have a bar, but monsters have no name.
        PlaceLocalPlayer(own);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) is not { } toy || toy == own || !toy.IsAlive()) continue;
            if (own.IsRiding) Hide(toy, bar);
            else PlaceOther(toy, bar);
        }
        var lower = hasTowers ? NameBelowHealth : 0;
        foreach (var name in myNames.Children) Move(name, lower);
        foreach (var sign in mySigns.Children)
            if (sign.Get<TeamStarAttachUI>() != null) Move(sign, lower);
            else if (sign.Get<CharacterEnegyUI>() != null) Move(sign);
    }

    /// <summary>The own toy's name makes way for nobody.</summary>
    void PlaceLocalPlayer(MyCharacter own)
    {
        localNameplate = null;
        localFeet = UIUtils.WorldToUIPos(own.Obj.Position);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) != own) continue;
            if (hasTowers)
            {
                placements[own] = (localFeet.Y - HealthBelowFeet - bar.Position.Y, 1);
                Move(bar);
            }
            localNameplate = (bar.Position, WidthOf(own));
            occupied.Add(localNameplate.Value);
        }
    }

    void PlaceOther(MyCharacter toy, SceneObject bar)
    {
        var place = bar.Position;
        var width = WidthOf(toy);
        var feet = UIUtils.WorldToUIPos(toy.Obj.Position);
        if (hasTowers)
        {
            var below = feet.Y - HealthBelowFeet;
            place.Y = Math.Clamp(BottomMargin - Screen.Height / 2, below, below + height);
        }
        else if (CoversLocalPlayer(place, width, feet)) place.Y = feet.Y - BelowFeetOffset - (height - Height);
        // Who is seen at all below the scores has his name there, too.
        var drop = LabelObstacle.Drop(place.X - width / 2, place.X + width / 2, MathF.Min(place.Y, feet.Y), place.Y + Height / 2);
        place.Y -= drop;
        if (FindOverlap(place, width) is { } other)
        {
            var goesDown = hasTowers ? place.Y < other.Y : drop > 0;
            place.Y = other.Y + (goesDown ? -height : height);
        }
        var hasRoom = FindOverlap(place, width) == null;
        if (hasRoom) occupied.Add((place, width));
        AnimateTo(toy, place.Y - bar.Position.Y, hasRoom ? 1 : 0);
        Move(bar);
    }

    /// <summary>Seen from the plane, the names of those on the ground would lie over those aboard.</summary>
    void Hide(MyCharacter toy, SceneObject bar)
    {
        AnimateTo(toy, 0, 0);
        Move(bar);
    }

    /// <summary>Whether somebody stands in front of the own toy with his name over it.</summary>
    bool CoversLocalPlayer(Vector3 name, float width, Vector3 feet)
    {
        var isInFront = feet.Y < localFeet.Y - InFrontDistance;
        if (!isInFront || localNameplate is not var (own, ownWidth)) return false;
        return MathF.Abs(name.X - own.X) < (width + ownWidth) / 2 && name.Y < own.Y + height && name.Y > localFeet.Y - height / 2;
    }

    /// <summary>Names glide to their places. New ones begin there.</summary>
    void AnimateTo(MyCharacter toy, float shift, float opacity)
    {
        if (placements.TryGetValue(toy, out var now))
        {
            var part = MathF.Min(1, Speed * Time.Delta);
            shift = float.Lerp(now.Shift, shift, part);
            opacity = float.Lerp(now.Opacity, opacity, part);
        }
        placements[toy] = (shift, opacity);
    }

    void Move(SceneObject element, float lower = 0)
    {
        if (GetCharacter(element) is not { } toy || !placements.TryGetValue(toy, out var now)) return;
        element.Position = element.Position with { Y = element.Position.Y + now.Shift - lower };
        element.Get<Group>()?.Opacity = now.Opacity;
    }

    static MyCharacter? GetCharacter(SceneObject element) => element.Get<AttachToCharacterUI>()?.myCharacter;

    float WidthOf(MyCharacter toy) => widths.GetValueOrDefault(toy, Width);

    /// <summary>One whose room a name would share.</summary>
    Vector3? FindOverlap(Vector3 place, float width)
    {
        foreach (var (other, otherWidth) in occupied)
            if (MathF.Abs(other.X - place.X) < (width + otherWidth) / 2 && MathF.Abs(other.Y - place.Y) < height - 1) return other;
        return null;
    }
}

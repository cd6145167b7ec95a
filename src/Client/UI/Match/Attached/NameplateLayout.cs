using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Arranges the names and health bars of toys that stand close together, so that they don't cover each other or the local player's toy.
/// </summary>
/// <remarks>
/// If a toy in front of the local player's would cover it with its nameplate, the nameplate hangs below that toy's feet. Any other
/// nameplate that would overlap moves by one row, but no further, so that it stays clear whose it is. If it still overlaps one that was
/// placed earlier, it fades out. Hidden toys reserve no space, because a gap would reveal them. Counters over the heads move with the
/// names. In the mode where toys carry towers on their heads, everything hangs below the feet.
/// </remarks>
[LateOrder(61)]
public sealed class NameplateLayout : Component
{
    /// <summary>Size of a nameplate. Longer names need their own width plus <see cref="Gap"/>.</summary>
    const float Width = 96, Height = 42, Gap = 6;

    /// <summary>
    /// A toy is in front of the local player's if it stands more than <see cref="InFrontDistance"/> lower on the screen. A nameplate that
    /// has to hang below its toy's feet is <see cref="BelowFeetOffset"/> away from them.
    /// </summary>
    const float InFrontDistance = 34, BelowFeetOffset = 34;

    /// <summary>Height of a nameplate in modes where toys have a counter or a tower over their heads.</summary>
    const float HeightWithCounter = 64, HeightWithTower = 76;

    /// <summary>Offsets in the mode with towers, where the health bar hangs below the feet and the name below the bar.</summary>
    const float HealthBelowFeet = 5, NameBelowHealth = 56;

    /// <summary>Space at the lower edge of the screen that is kept free for the local player's health.</summary>
    const float BottomMargin = 132;

    /// <summary>Rate at which nameplates approach their target position and opacity, per second.</summary>
    const int SmoothingRate = 14;

    /// <summary>Vertical shift and opacity of each toy's nameplate.</summary>
    readonly Dictionary<MyCharacter, (float Shift, float Opacity)> placements = [];

    /// <summary>Positions and widths of the nameplates placed so far in this frame.</summary>
    readonly List<(Vector3 Position, float Width)> placedNameplates = [];

    /// <summary>Width of each toy's nameplate.</summary>
    readonly Dictionary<MyCharacter, float> widths = [];

    /// <summary>Whether toys carry towers on their heads in the current mode.</summary>
    bool hasTowers;

    /// <summary>Height of a nameplate in the current mode.</summary>
    float height;

    /// <summary>The local player's nameplate, or null while it is hidden.</summary>
    (Vector3 Position, float Width)? localNameplate;

    /// <summary>Position of the local player's toy on the screen.</summary>
    Vector3 localFeet;

    public SceneObject myNames, myBars, mySigns;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } me || !me.IsAlive()) return;
        hasTowers = MeManager.MainGame is GameTeamMine;
        height = MeManager.MainGame switch { GameTeamMine => HeightWithTower, GameTeamStar => HeightWithCounter, _ => Height };
        placedNameplates.Clear();
        foreach (var name in myNames.Children)
            if (name.Get<AttachNameUI>() is { myCharacter: { } character } label)
                widths[character] = MathF.Max(Width, label.myText.PreferredSize.X + Gap);
        // The layout is based on the health bars, because every character has one, whereas monsters have no name.
        PlaceLocalPlayer(me);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) is not { } toy || toy == me || !toy.IsAlive()) continue;
            if (me.IsInPlane) Hide(toy, bar);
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
            localNameplate = (bar.Position, GetWidth(me));
            placedNameplates.Add(localNameplate.Value);
        }
    }

    void PlaceOther(MyCharacter toy, SceneObject bar)
    {
        var position = bar.Position;
        var width = GetWidth(toy);
        var feet = UIUtils.WorldToUIPos(toy.Obj.Position);
        if (hasTowers)
        {
            var below = feet.Y - HealthBelowFeet;
            position.Y = Math.Clamp(BottomMargin - Screen.Height / 2, below, below + height);
        }
        else if (CoversLocalPlayer(position, width, feet)) position.Y = feet.Y - BelowFeetOffset - (height - Height);
        // Include the feet, so that the name moves below the scores as soon as part of the toy is visible there.
        var drop = LabelObstacle.GetDrop(
            position.X - width / 2, position.X + width / 2, MathF.Min(position.Y, feet.Y), position.Y + Height / 2);
        position.Y -= drop;
        if (FindOverlap(position, width) is { } other)
        {
            var goesDown = hasTowers ? position.Y < other.Y : drop > 0;
            position.Y = other.Y + (goesDown ? -height : height);
        }
        var hasRoom = FindOverlap(position, width) == null;
        if (hasRoom) placedNameplates.Add((position, width));
        AnimateTo(toy, position.Y - bar.Position.Y, hasRoom ? 1 : 0);
        Move(bar);
    }

    /// <summary>
    /// Fades out a nameplate while the player rides in the plane, because names on the ground would cover the names on board.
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

    float GetWidth(MyCharacter toy) => widths.GetValueOrDefault(toy, Width);

    /// <summary>Returns the position of a nameplate that would be overlapped, or null if there is none.</summary>
    Vector3? FindOverlap(Vector3 position, float width)
    {
        foreach (var (other, otherWidth) in placedNameplates)
            if (MathF.Abs(other.X - position.X) < (width + otherWidth) / 2 && MathF.Abs(other.Y - position.Y) < height - 1) return other;
        return null;
    }
}

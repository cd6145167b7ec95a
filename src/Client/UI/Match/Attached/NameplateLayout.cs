using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Arranges the names and health bars of toys that stand close together, so that they don't cover each other or the local player's toy.
/// </summary>
/// <remarks>
/// Health bars always stay visible: one that would cover another moves next to it, but no further, so that it stays clear whose it is. The
/// name moves along, and fades out while it would cover a bar or another name. If a toy in front of the local player's would cover it with
/// its nameplate, the nameplate hangs below that toy's feet. Toys that are hidden or knocked out reserve no space. Counters over the heads
/// move and fade with the names. In the mode where toys carry towers on their heads, everything hangs below the feet.
/// </remarks>
[LateOrder(61)]
public sealed class NameplateLayout : Component
{
    /// <summary>Smallest width of a nameplate, and its height. Both include the space between the name and the bar.</summary>
    const float Width = 96, Height = 42;

    /// <summary>The health bar with its level. The offsets lead from the position of the nameplate to its lower left corner.</summary>
    const float BarWidth = 94, BarHeight = 20, BarX = -53, BarY = -33;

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

    /// <summary>Free space on both sides that a faded name needs to return. Without it, names would flicker while toys move.</summary>
    const float ReturnMargin = 10;

    /// <summary>Where each toy's nameplate is now.</summary>
    readonly Dictionary<MyCharacter, Placement> placements = [];

    /// <summary>Where the nameplates of the other toys belong in this frame.</summary>
    readonly List<(MyCharacter Toy, SceneObject Bar, Vector3 Position)> targets = [];

    /// <summary>All names and health bars placed so far in this frame.</summary>
    readonly List<Rect> labels = [];

    /// <summary>Width of each toy's name. Monsters have none.</summary>
    readonly Dictionary<MyCharacter, float> nameWidths = [];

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
        labels.Clear();
        targets.Clear();
        foreach (var name in myNames.Children)
            if (name.Get<AttachNameUI>() is { myCharacter: { } character } label) nameWidths[character] = label.myText.PreferredSize.X;
        // The layout is based on the health bars, because every character has one, whereas monsters have no name.
        PlaceLocalPlayer(me);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || GetCharacter(bar) is not { } toy || toy == me || !toy.IsAlive()) continue;
            if (!toy.myActionAgent.IsCurrentDie) PlaceBar(toy, bar);
        }
        foreach (var (toy, bar, position) in targets)
        {
            // Names on the ground would cover the names on board while the player rides in the plane.
            var isVisible = !me.IsInPlane && !LabelObstacle.Fades(GetArea(position, GetWidth(toy)));
            AnimateTo(toy, new(position.Y - bar.Position.Y, isVisible ? 1 : 0, isVisible && PlaceName(toy, position) ? 1 : 0));
        }

        foreach (var (toy, bar, _) in targets) Move(bar, placements[toy].BarOpacity);
        var lowerBy = hasTowers ? NameBelowHealth : 0;
        foreach (var name in myNames.Children) Move(name, lowerBy: lowerBy);
        foreach (var sign in mySigns.Children)
            if (sign.Get<TeamStarAttachUI>() != null) Move(sign, lowerBy: lowerBy);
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
                placements[me] = new(localFeet.Y - HealthBelowFeet - bar.Position.Y, 1, 1);
                Move(bar);
            }
            localNameplate = (bar.Position, GetWidth(me));
            labels.Add(GetArea(bar.Position, GetWidth(me)));
        }
    }

    void PlaceBar(MyCharacter toy, SceneObject bar)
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
        if (FindOverlap(GetBarArea(position)) is { } other)
        {
            var goesDown = hasTowers ? position.Y + BarY < other.Y : drop > 0;
            position.Y = (goesDown ? other.Y - BarHeight : other.Top) - BarY;
        }
        labels.Add(GetBarArea(position));
        targets.Add((toy, bar, position));
    }

    /// <returns>Whether there is room for the name.</returns>
    bool PlaceName(MyCharacter toy, Vector3 position)
    {
        if (!nameWidths.ContainsKey(toy)) return true;
        var area = GetNameArea(toy, position);
        var isFaded = placements.TryGetValue(toy, out var current) && current.NameOpacity < 0.5f;
        if (FindOverlap(isFaded ? area.Grow(new(ReturnMargin, 0, ReturnMargin, 0)) : area) != null) return false;
        labels.Add(area);
        return true;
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
    void AnimateTo(MyCharacter toy, Placement target)
    {
        var fraction = MathF.Min(1, SmoothingRate * Time.Delta);
        placements[toy] = placements.TryGetValue(toy, out var current) ? Placement.Lerp(current, target, fraction) : target;
    }

    /// <param name="opacity">Null for the opacity of the name.</param>
    void Move(SceneObject element, float? opacity = null, float lowerBy = 0)
    {
        if (GetCharacter(element) is not { } toy || !placements.TryGetValue(toy, out var current)) return;
        element.Position = element.Position with { Y = element.Position.Y + current.Shift - lowerBy };
        element.Get<Group>()?.Opacity = opacity ?? current.NameOpacity;
    }

    static MyCharacter? GetCharacter(SceneObject element) => element.Get<AttachToCharacterUI>()?.myCharacter;

    float GetWidth(MyCharacter toy) => MathF.Max(Width, nameWidths.GetValueOrDefault(toy));

    /// <summary>Returns the area of a whole nameplate.</summary>
    Rect GetArea(Vector3 position, float width) =>
        new(position.X - width / 2, position.Y + BarY + (hasTowers ? BarHeight - height : 0), width, height);

    static Rect GetBarArea(Vector3 position) => new(position.X + BarX, position.Y + BarY, BarWidth, BarHeight);

    /// <summary>Returns the area of a name with its counter, which is the part of the nameplate above or below the health bar.</summary>
    Rect GetNameArea(MyCharacter toy, Vector3 position)
    {
        var area = GetArea(position, nameWidths.GetValueOrDefault(toy));
        return area with { Y = hasTowers ? area.Y : area.Y + BarHeight, Height = height - BarHeight };
    }

    /// <summary>Returns the label that an area would cover, or null if there is none.</summary>
    Rect? FindOverlap(Rect area)
    {
        foreach (var label in labels)
            if (label.Overlaps(area)) return label;
        return null;
    }

    /// <param name="Shift">How far the nameplate is above its usual position.</param>
    readonly record struct Placement(float Shift, float BarOpacity, float NameOpacity)
    {
        public static Placement Lerp(Placement from, Placement to, float fraction) => new(
            float.Lerp(from.Shift, to.Shift, fraction), float.Lerp(from.BarOpacity, to.BarOpacity, fraction),
            float.Lerp(from.NameOpacity, to.NameOpacity, fraction));
    }
}

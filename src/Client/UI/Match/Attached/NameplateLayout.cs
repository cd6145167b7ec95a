using System.Runtime.CompilerServices;
using Engine;

namespace Client;

/// <summary>Keeps the names and health bars of toys readable while the toys stand close together.</summary>
/// <remarks>
/// A nameplate stays over the head of its toy, so that players see whose it is. It moves a little up or down only if its health bar would
/// cover another one. Its name fades out while it would cover a bar or another name. The local player's nameplate never gives way, and
/// toys in front have priority over those behind.
/// </remarks>
[LateOrder(61)]
public sealed class NameplateLayout : Component
{
    /// <summary>How far a nameplate may move to make room for another one.</summary>
    const float MaxShift = 30;

    /// <summary>Space between a nameplate that has moved and the one that it avoids.</summary>
    const float Gap = 1;

    /// <summary>Free space beside and above it that a faded name needs to return. Without it, names would flicker while toys move.</summary>
    const float ReturnMargin = 10;

    /// <summary>The nameplates by toy. Monsters that have left the match don't stay in memory because of them.</summary>
    readonly ConditionalWeakTable<MyCharacter, Nameplate> nameplates = [];

    /// <summary>The nameplates in this frame, the most important first.</summary>
    readonly List<Nameplate> visibleNameplates = [];

    /// <summary>All names and health bars placed so far in this frame.</summary>
    readonly List<Rect> labels = [];

    public SceneObject myNames, myBars, mySigns;

    protected override void LateFrame()
    {
        var me = MeManager.MainCharacter.OrNull();
        FindNameplates(me);
        labels.Clear();
        foreach (var nameplate in visibleNameplates) PlaceBar(nameplate, isLocalInPlane: me?.IsInPlane == true);
        foreach (var nameplate in visibleNameplates) nameplate.Update(isNameVisible: nameplate.IsVisible && PlaceName(nameplate));
    }

    void FindNameplates(MyCharacter? me)
    {
        foreach (var name in myNames.Children)
            if (name.Get<AttachNameUI>() is { myCharacter: { } toy } element) nameplates.GetOrCreateValue(toy).Name = element;
        foreach (var sign in mySigns.Children)
            if (sign.Get<TeamStarAttachUI>() is { myCharacter: { } toy } element) nameplates.GetOrCreateValue(toy).Counter = element;
        visibleNameplates.Clear();
        foreach (var bar in myBars.Children)
        {
            if (bar.Get<AttachHpSpriteUI>() is not { myCharacter: { } toy } element || !toy.IsAlive()) continue;
            var nameplate = nameplates.GetOrCreateValue(toy);
            // Monsters have no name, and friends in the plane no health bar.
            var visibleElement = bar.Active ? bar : nameplate.Name?.Obj;
            if (visibleElement is { Active: true } && !toy.myActionAgent.IsCurrentDie)
            {
                nameplate.Begin(element, visibleElement.Position, isLocal: toy == me);
                visibleNameplates.Add(nameplate);
            }
            else nameplate.Hide();
        }
        visibleNameplates.Sort(static (one, other) => one.Order.CompareTo(other.Order));
    }

    void PlaceBar(Nameplate nameplate, bool isLocalInPlane)
    {
        if (nameplate.IsLocal) labels.Add(nameplate.NameArea);
        else
        {
            var area = nameplate.Area;
            // Include the feet, so that the nameplate moves below the scores as soon as part of the toy is visible there.
            var drop = LabelObstacle.GetDrop(area.X, area.Right, MathF.Min(area.Y, nameplate.FeetY), area.Top);
            nameplate.Shift = -drop;
            nameplate.Shift += FindShift(nameplate.HasBar ? nameplate.BarArea : nameplate.NameArea, canRise: drop == 0);
            // Names on the ground would cover the names on board while the player rides in the plane.
            var isBelowPlane = isLocalInPlane && !nameplate.IsInPlane;
            nameplate.IsVisible = !isBelowPlane && nameplate.IsOverToy && !LabelObstacle.Fades(nameplate.Area);
        }
        if (nameplate.IsVisible && nameplate.HasBar) labels.Add(nameplate.BarArea);
    }

    /// <returns>Whether there is room for the name.</returns>
    bool PlaceName(Nameplate nameplate)
    {
        if (nameplate.IsLocal || nameplate.Name == null) return true;
        var area = nameplate.NameArea;
        if (!IsFree(nameplate.IsNameFaded ? area.Grow(new(ReturnMargin, ReturnMargin, ReturnMargin, 0)) : area)) return false;
        labels.Add(area);
        return true;
    }

    /// <summary>Returns the shortest shift that takes an area clear of all labels, or 0 if none is short enough.</summary>
    float FindShift(Rect area, bool canRise)
    {
        if (IsFree(area)) return 0;
        var (shortest, length) = (0f, MaxShift);
        foreach (var label in labels)
        {
            if (canRise) Try(label.Top + Gap - area.Y);
            Try(label.Y - Gap - area.Top);
        }
        return shortest;

        void Try(float shift)
        {
            if (MathF.Abs(shift) <= length && IsFree(area with { Y = area.Y + shift })) (shortest, length) = (shift, MathF.Abs(shift));
        }
    }

    bool IsFree(Rect area)
    {
        foreach (var label in labels)
            if (label.Overlaps(area)) return false;
        return true;
    }
}

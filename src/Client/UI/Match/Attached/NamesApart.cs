using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps names and health bars readable where toys meet: none lies over another one or over the own toy. Who stands in front of him has his
/// below the feet, all others make way upwards, by one row only, so that one sees whose they are. Where there is no room, the later ones fade; who is
/// hidden takes none, so that no gap tells of him.
/// What a mode counts over heads goes with the names. Where towers stand on the heads, all this hangs below the feet instead.
/// </summary>
[LateOrder(61)]
public sealed class NamesApart : Component
{
    /// <summary>The room of a name with its health.</summary>
    const float Width = 96, Height = 42;

    /// <summary>Who stands lower than the own toy by so much is in front of him. His name then hangs so far below his feet.</summary>
    const float InFront = 34, BelowFeet = 34;

    /// <summary>The room where a mode counts something over the heads, and where it does so below the feet.</summary>
    const float CountedHeight = 64, TowerHeight = 76;

    /// <summary>Below the feet the health comes first, and the name hangs so far under it.</summary>
    const float HealthBelowFeet = 5, NameBelowHealth = 56;

    /// <summary>So far above the lower edge of the screen all this is clear of the own health there.</summary>
    const float AboveOwnHealth = 132;

    /// <summary>What part of its way a name goes in a second, about.</summary>
    const int Speed = 14;

    /// <summary>How far the name of each toy is moved, and how well it is seen.</summary>
    readonly Dictionary<MyCharacter, (float Shift, float Opacity)> shown = [];
    readonly List<Vector3> taken = [];

    public SceneObject myNames, myBars, mySigns;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } own || !own.IsAlive()) return;
        taken.Clear();
        var haveTowers = MeManager.MainGame is GameTeamMine;
        var height = haveTowers ? TowerHeight : MeManager.MainGame is GameTeamStar ? CountedHeight : Height;
        Vector3? ownName = null;
        var ownFeet = UIUtils.WorldToUIPos(own.Obj.Position);
        // All have a bar, but monsters have no name.
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || Owner(bar) != own) continue;
            if (haveTowers)
            {
                shown[own] = (ownFeet.Y - HealthBelowFeet - bar.Position.Y, 1);
                Move(bar);
            }
            taken.Add((ownName = bar.Position).Value);
        }
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || Owner(bar) is not { } toy || toy == own || !toy.IsAlive()) continue;
            var (place, feet) = (bar.Position, UIUtils.WorldToUIPos(toy.Obj.Position));
            if (haveTowers) place.Y = Math.Clamp(AboveOwnHealth - Screen.Height / 2, feet.Y - HealthBelowFeet, feet.Y - HealthBelowFeet + height);
            else if (ownName is { } head && feet.Y < ownFeet.Y - InFront && MathF.Abs(place.X - head.X) < Width && place.Y < head.Y + height && place.Y > ownFeet.Y - height / 2)
                place.Y = feet.Y - BelowFeet - (height - Height);
            // Who is seen at all below the scores has his name there, too.
            var drop = ReadFirst.Drop(place.X - Width / 2, place.X + Width / 2, MathF.Min(place.Y, feet.Y), place.Y + Height / 2);
            place.Y -= drop;
            if (Sharing(place, height) is { } other) place.Y = other.Y + ((haveTowers ? place.Y < other.Y : drop > 0) ? -height : height);
            var hasRoom = Sharing(place, height) == null;
            if (hasRoom) taken.Add(place);
            var wish = (Shift: place.Y - bar.Position.Y, Opacity: hasRoom ? 1f : 0);
            if (shown.TryGetValue(toy, out var now))
            {
                var part = MathF.Min(1, Speed * Time.Delta);
                wish = (float.Lerp(now.Shift, wish.Shift, part), float.Lerp(now.Opacity, wish.Opacity, part));
            }
            shown[toy] = wish;
            Move(bar);
        }
        var lower = haveTowers ? NameBelowHealth : 0;
        foreach (var name in myNames.Children) Move(name, lower);
        foreach (var sign in mySigns.Children)
            if (sign.Get<TeamStarAttachUI>() != null) Move(sign, lower);
            else if (sign.Get<CharacterEnegyUI>() != null) Move(sign);
    }

    void Move(SceneObject element, float lower = 0)
    {
        if (Owner(element) is not { } toy || !shown.TryGetValue(toy, out var now)) return;
        element.Position = element.Position with { Y = element.Position.Y + now.Shift - lower };
        element.Get<Group>()?.Opacity = now.Opacity;
    }

    static MyCharacter? Owner(SceneObject element) => element.Get<AttachToCharacterUI>()?.myCharacter;

    /// <summary>One whose room a name would share.</summary>
    Vector3? Sharing(Vector3 place, float height)
    {
        foreach (var other in taken)
            if (MathF.Abs(other.X - place.X) < Width && MathF.Abs(other.Y - place.Y) < height - 1) return other;
        return null;
    }
}

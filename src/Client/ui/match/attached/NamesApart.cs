using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps names and health bars readable where toys meet: none lies over another one or over the own toy. Who stands in front of him has his
/// below the feet, all others make way upwards, and who is hidden takes no room, so that no gap tells of him.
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

    /// <summary>How many names are moved over each other at most, and what part of its way a name goes in a second, about.</summary>
    const int Rows = 3, Speed = 14;

    readonly Dictionary<MyCharacter, float> shifts = [];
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
                shifts[own] = ownFeet.Y - HealthBelowFeet - bar.Position.Y;
                Move(bar);
            }
            taken.Add((ownName = bar.Position).Value);
        }
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || Owner(bar) is not { } toy || toy == own || !toy.IsAlive()) continue;
            var (place, feet) = (bar.Position, UIUtils.WorldToUIPos(toy.Obj.Position));
            if (haveTowers) place.Y = feet.Y - HealthBelowFeet;
            else if (ownName is { } head && feet.Y < ownFeet.Y - InFront && MathF.Abs(place.X - head.X) < Width && place.Y < head.Y + height && place.Y > ownFeet.Y - height / 2)
                place.Y = feet.Y - BelowFeet - (height - Height);
            for (var row = 0; row < Rows && Sharing(place, height) is { } other; row++) place.Y = other.Y + (haveTowers ? -height : height);
            // Who is seen at all below the scores has his name there, too.
            if (ReadFirst.Drop(place.X - Width / 2, place.X + Width / 2, MathF.Min(place.Y, feet.Y), place.Y + Height / 2) is > 0 and var drop)
            {
                place.Y -= drop;
                for (var row = 0; row < Rows && Sharing(place, height) is { } other; row++) place.Y = other.Y - height;
            }
            taken.Add(place);
            var wish = place.Y - bar.Position.Y;
            shifts[toy] = shifts.TryGetValue(toy, out var shift) ? shift + (wish - shift) * MathF.Min(1, Speed * Time.Delta) : wish;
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
        if (Owner(element) is { } toy && shifts.TryGetValue(toy, out var shift)) element.Position = element.Position with { Y = element.Position.Y + shift - lower };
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

using System.Globalization;
using Base;
using Engine;

namespace Client;

/// <summary>Shows an integer in the world as a centred row of sprites. Any other string shows nothing.</summary>
public sealed class SpriteNumberSetter : StringSetter
{
    /// <summary>The sprites of the digits from 0 to 9.</summary>
    public Sprite[] myNumSprites = [];

    /// <summary>The space between two digits.</summary>
    public float myCharSpace;
    public float myFontSize = 1;
    public Colour myColor = Colour.White;
    public Material? myMat;
    public SceneObject myContainer;

    /// <summary>The number that <see cref="SetN"/> shows.</summary>
    public string myNum = "";

    public void SetN() => Set(myNum);

    public override void Set(string text)
    {
        UIUtils.DestroyChildren(myContainer);
        if (!int.TryParse(text, CultureInfo.InvariantCulture, out var number)) return;
        var digits = number.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < digits.Length; i++)
        {
            if (myNumSprites.ElementAtOrDefault(digits[i] - '0') is not { } sprite) continue;
            var digit = new SceneObject($"{digits[i]}", myContainer);
            var renderer = digit.Add<SpriteRenderer>();
            (renderer.Sprite, renderer.Colour) = (sprite, myColor);
            if (myMat != null) renderer.SharedMaterials = [myMat];
            var step = (myCharSpace + renderer.DrawnSize.X * myFontSize) / myFontSize;
            digit.LocalScale = new(myFontSize, myFontSize, 1);
            digit.LocalPosition = new((i - (digits.Length - 1) * 0.5f) * step, 0, 0);
        }
    }
}

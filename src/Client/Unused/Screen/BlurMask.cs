using Engine;

namespace Client;

/// <summary>Selects the background that fits the screen's aspect ratio.</summary>
public sealed class BlurMask : ScreenFitter
{
    public SceneObject? myNormalBG, myIpadBG;

    protected override void Fit()
    {
        myNormalBG?.Active = !IsTablet;
        myIpadBG?.Active = IsTablet;
    }
}

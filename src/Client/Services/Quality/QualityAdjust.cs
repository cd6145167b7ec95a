using Engine;

namespace Client;

/// <summary>The graphics settings of a quality level.</summary>
/// <param name="resolutionScale">The fraction of the screen's width and height that the main camera fills.</param>
/// <param name="effectRenderLevel">How early <see cref="ERenderLimiter"/> reduces effects; 0 is the latest.</param>
public sealed record LevelConfigData(
    float resolutionScale, int shaderLod, int frameRate, bool circleShadow, bool colorCorrection, int effectRenderLevel);

/// <summary>Applies the quality level that the player has selected, and does so again in each new scene.</summary>
public sealed partial class QualityAdjust : Component
{
    public const int LOW = 0, MID = 1, HIGH = 2, HIGHEST = 3;

    static readonly LevelConfigData[] myConfigs =
    [
        new(1, 100, 30, false, false, 2),
        new(1, 250, 30, false, true, 1),
        new(1, 400, 30, false, true, 0),
        new(1, 400, 60, false, true, 0),
    ];

    int myCurLevel = HIGH;

    public static QualityAdjust Instance { get; private set; } = null!;

    public int Level
    {
        set
        {
            var level = Math.Clamp(value, LOW, HIGHEST);
            if (level == myCurLevel) return;
            myCurLevel = level;
            Apply();
        }
    }

    /// <summary>
    /// Called while something is dragged, to request a higher frame rate. Does nothing, because only the quality level sets the frame rate.
    /// </summary>
    public void RequestDynamicFramerate(Component component) { }

    public void RemoveDynamicFramerate(Component component) { }

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(typeof(Scenes), nameof(Scenes.Loaded), Apply);
    }


    void Apply()
    {
        var level = myConfigs[myCurLevel];
        if (Camera.Main is { } camera)
        {
            camera.Viewport = new(0, 0, level.resolutionScale, level.resolutionScale);
            camera.ColourCorrection = level.colorCorrection;
        }
        Shaders.Detail = level.shaderLod;
        Time.TargetFrameRate = level.frameRate;
        CircleShadowSystem.EnableShadow = level.circleShadow;
        ERenderLimiter.Instance.Level = level.effectRenderLevel;
    }
}

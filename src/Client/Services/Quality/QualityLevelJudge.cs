using Engine;

namespace Client;

/// <summary>Applies the saved quality level when the game starts.</summary>
public sealed class QualityLevelJudge : Component
{
    protected override void WhenStarted() => QualityAdjust.Instance.Level = SettingManager.Instance.QualityLevel;
}

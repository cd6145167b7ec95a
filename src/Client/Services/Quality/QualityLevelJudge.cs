using Engine;

namespace Client;

/// <summary>Brings the stored quality level into force when the game starts.</summary>
public sealed class QualityLevelJudge : Component
{
    protected override void WhenStarted() => QualityAdjust.Instance.Level = SettingManager.Instance.QualityLevel;
}

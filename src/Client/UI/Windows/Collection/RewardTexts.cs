using System.Globalization;
using Common;
using Engine;

namespace Client;

public sealed class RewardNameText : Component
{
    public Text myText;

    public void Init(int rewardId) => myText.Content = LanguageManager.Instance.GetText(RewardInfo.Find(rewardId)!.Name);
}

/// <summary>The story of a toy or a skin.</summary>
public sealed class RewardDetailText : Component
{
    public Text myText;

    public void Init(int rewardId) => myText.Content = LanguageManager.Instance.GetText($"{rewardId}_memo");
}

public sealed class UnlockRewardCost : Component
{
    public Text myText;

    public void Init(int rewardId) => myText.Content = RewardInfo.Find(rewardId)!.Price.ToString(CultureInfo.InvariantCulture);
}

public sealed class SkillNameText : Component
{
    public Text myText;

    public void Init(int skillId) => myText.Content = LanguageManager.Instance.GetText($"{skillId}_name");
}

/// <summary>The description of a trick.</summary>
public sealed class SkillDetailText : Component
{
    public Text myText;

    public void Init(int skillId) => myText.Content = LanguageManager.Instance.GetText($"{skillId}_memo");
}

public sealed class SkillIcon : Component
{
    public Image myImage;

    public void Init(int skillId) => myImage.Sprite = SpriteUtils.GetEntitySprite(skillId);
}

using Engine;

namespace Client;

/// <summary>Does nothing. Kept because templates may refer to it.</summary>
public sealed class GameUIController : GameUIBase
{
    public SceneObject? mySettingBtn;
}

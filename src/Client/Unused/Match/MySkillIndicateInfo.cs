using Common;
using Engine;

namespace Client;

/// <summary>
/// Describes the indicator of a skill, as a note for the authors of templates. The game reads the files in Config/Indicate instead.
/// </summary>
public sealed class MySkillIndicateInfo : Component
{
    public string myEditorMemo = "";
    public SkillIndicateInfo myInfo = new();
}

using Engine;

namespace Client;

/// <summary>Makes an icon from its template when it has to be seen for the first time.</summary>
public sealed class IconPrefab : Component
{
    public SceneObject myPrefab;

    SceneObject? myObj;

    public void SetVisible(bool value)
    {
        if (value) myObj ??= myPrefab.Copy(Obj);
        myObj?.Active = value;
    }
}

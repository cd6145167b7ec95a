using Engine;

namespace Client;

/// <summary>Base class for lists that only game masters can open. Each answer from the server replaces all rows.</summary>
public abstract class GMListPanel : Component
{
    /// <summary>The parent of the rows.</summary>
    public SceneObject ItemSlot;
    public ScrollView ScrollView;

    protected void Fill<TRow, TRecord>(TRow template, IEnumerable<TRecord?> records, Action<TRow, TRecord> init)
        where TRow : Component
        where TRecord : class
    {
        UIUtils.DestroyChildren(ItemSlot);
        foreach (var record in records.OfType<TRecord>()) init(template.Obj.Copy<TRow>(ItemSlot), record);
        ScrollView.Position = new(0, 1);
    }
}

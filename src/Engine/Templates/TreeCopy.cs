using System.Collections;

namespace Engine;

/// <summary>Copies a tree of objects with the settings of their components.</summary>
static class TreeCopy
{
    public static SceneObject Create(SceneObject original, SceneObject? parent)
    {
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyObject(original, parent, copies);
        foreach (var (from, to) in copies)
            if (from is Component component) CopySettings(component, (Component)to, copies);
        return copy;
    }

    static SceneObject CopyObject(SceneObject from, SceneObject? parent, Dictionary<object, object> copies)
    {
        var to = new SceneObject(from.Name, parent);
        to.ActiveInTree = false;
        to.LayerNumber = from.LayerNumber;
        to.Tag = from.Tag;
        to.TemplatePath = from.TemplatePath;
        if (!from.Active) to.Active = false;
        if (from.Area != null) from.Area.CopyTo(to.Area ??= new Area(to));
        to.CopyTransform(from);
        copies.Add(from, to);
        foreach (var component in from.Components)
        {
            if ((component.State & (ComponentState.PendingDestroy | ComponentState.Destroyed)) != 0) continue;
            var copy = (Component)Activator.CreateInstance(component.GetType())!;
            to.AddDeferred(copy);
            copies.Add(component, copy);
        }
        foreach (var child in from.Children)
            if (!child.IsPendingDestroy) CopyObject(child, to, copies);
        return to;
    }

    static void CopySettings(Component from, Component to, Dictionary<object, object> copies)
    {
        if (!from.Enabled) to.Enabled = false;
        foreach (var setting in Settings.Of(from.GetType()))
            try { setting.Set(to, CopyValue(setting.Get(from), copies)); }
            catch (System.Reflection.TargetInvocationException error)
            {
                ComponentLifecycle.LogFailure(to, setting.Name, error.InnerException!);
            }
    }

    static object? CopyValue(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case null or string or ValueType: return value;
            case SceneObject or Component: return copies.GetValueOrDefault(value, value);
            case Array array:
                var newArray = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (var i = 0; i < array.Length; i++) newArray.SetValue(CopyValue(array.GetValue(i), copies), i);
                return newArray;
            case IList list when Settings.GetElementType(value.GetType()) != null:
                var newList = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var item in list) newList.Add(CopyValue(item, copies));
                return newList;
        }
        if (!Settings.IsRecord(value.GetType())) return value;
        var record = Settings.CopyRecord(value);
        foreach (var setting in Settings.Of(record.GetType()))
            if (!setting.Type.IsValueType && setting.Type != typeof(string))
                setting.Set(record, CopyValue(setting.Get(record), copies));
        return record;
    }
}

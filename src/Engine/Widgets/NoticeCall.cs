namespace Harbour.Engine;

/// <summary>
/// Calls an operation of another component when something happens to this object, as templates ask for it:
/// <c>onClick="UIShopPanel.Open(2)"</c>.
/// </summary>
public sealed class NoticeCall : Component
{
    /// <summary>What happens: Click, Press, Hover, Select, Change, Submit, DragStart, DragEnd or Finish.</summary>
    [Content] public string Notice { get; set; } = "";

    /// <summary>The component's class; the nearest one here or above is called.</summary>
    [Content] public string Class { get; set; } = "";

    [Content] public string Operation { get; set; } = "";

    /// <summary>Given in the template. Without one the operation gets what the notice tells.</summary>
    [Content] public string? Argument { get; set; }

    /// <summary>Where to look for the component instead.</summary>
    [Content] public SceneObject? Place { get; set; }

    protected internal override void OnCreated()
    {
        if (Notice == "Change")
        {
            if (GetComponent<Slider>() is { } slider)
                slider.Changed += v => Call(v);
            if (GetComponent<Toggle>() is { } toggle)
                toggle.Changed += on => Call(on);
            if (GetComponent<TextInput>() is { } input)
                input.Changed += text => Call(text);
        }
        else if (Notice == "Submit" && GetComponent<TextInput>() is { } input)
        {
            input.Submitted += text => Call(text);
        }
        else if (Notice == "Finish" && GetComponent<Tween>() is { } tween)
        {
            tween.Finished += () => Call(null);
        }
    }

    private void OnClick() => CallFor("Click", null);

    private void OnPress(bool down) => CallFor("Press", down);

    private void OnHover(bool over) => CallFor("Hover", over);

    private void OnSelect(bool selected) => CallFor("Select", selected);

    private void OnDragStart() => CallFor("DragStart", null);

    private void OnDragEnd() => CallFor("DragEnd", null);

    private void CallFor(string notice, object? told)
    {
        if (notice == Notice)
            Call(told);
    }

    private void Call(object? told)
    {
        for (var at = Place != null ? Place : Object; at != null; at = at.Parent)
        {
            foreach (var component in at.Components)
            {
                if (!IsOf(component.GetType()))
                    continue;
                if (!Operations.Invoke(component, Operation, Argument ?? told, out _))
                    Log.Error($"{Object}: {Class} has no operation {Operation}");
                return;
            }
        }

        Log.Error($"{Object}: there is no {Class} to call {Operation} on");
    }

    private bool IsOf(Type? type)
    {
        for (; type is not null; type = type.BaseType)
        {
            if (type.Name == Class)
                return true;
        }

        return false;
    }
}

using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where a drop-down list unfolds to.</summary>
public enum PopAlign { UP = 0, Down = 1 }

/// <summary>A choice out of a few lines, which unfold when it is touched.</summary>
public class GUISinglePopupList : GUIComponentBase
{
    private const int Gap = 3;
    private const int LineGap = 8;

    /// <summary>Tells the line that the player chose.</summary>
    public VoidSinglePopupList? onChange;

    public PopAlign align = PopAlign.Down;

    /// <summary>One button a line; the first is the template's own.</summary>
    private readonly List<GUISingleButton> _list = [];

    private Sprite? _floor;
    private SceneObject? _arrow;
    private Label? _label;
    private string[] _lines = [];
    private int _height;
    private int _index;

    public delegate void VoidSinglePopupList(int index);

    /// <summary>The chosen line.</summary>
    public int currentIndex
    {
        get => _index;
        set
        {
            _index = value;
            if (_label != null && value >= 0 && value < _lines.Length)
                _label.Text = _lines[value];
        }
    }

    public bool isEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    private bool IsOpen => _floor != null && _floor.Object.Active;

    /// <summary>Sets the lines to choose from. The first is chosen.</summary>
    public void AddItem(string[] lines)
    {
        FindParts();
        if (_floor == null || _list.Count == 0)
            return;
        _lines = lines;
        var first = _list[0];
        var step = (align == PopAlign.Down ? -1 : 1) * (_height + Gap);
        for (var i = 0; i < lines.Length; i++)
        {
            if (i >= _list.Count)
            {
                var item = first.Object.Copy(Object);
                item.LocalPosition = first.Object.LocalPosition + new Vector3(0, i * step, 0);
                _list.Add(item.GetComponent<GUISingleButton>()!);
            }

            _list[i].InitUI();
            _list[i].index = i;
            _list[i].text = lines[i];
            _list[i].onItemClick = OnItemClick;
        }

        // Lines that a former list had more than this one go.
        foreach (var surplus in _list.Skip(Math.Max(1, lines.Length)))
            surplus.Object.Destroy();
        _list.RemoveRange(Math.Max(1, lines.Length), _list.Count - Math.Max(1, lines.Length));
        _floor.Height = _list.Count * (_height + LineGap);
        currentIndex = 0;
    }

    /// <summary>Unfolds the lines, or folds them up.</summary>
    public void ShowOrHide()
    {
        FindParts();
        if (_floor == null)
            return;
        _floor.Object.Active = !IsOpen;

        // The lines lie over what stands below the list.
        if (Object.Parent is { } parent && parent.GetComponentAbove<Panel>() is { } around)
            Object.GetOrAddComponent<Panel>().Depth = around.Depth + 1;
        if (_arrow != null)
            _arrow.LocalScale *= new Vector3(1, -1, 1);
        foreach (var item in _list)
            item.Object.Active = IsOpen;
    }

    protected override void Init()
    {
        FindParts();
        onComponentClick = ShowOrHide;
        AddBoxCollider(false);
    }

    private void FindParts()
    {
        if (_floor != null)
            return;
        _floor = BrevikUtil.FindComponent<Sprite>(Object, "Floor");
        _arrow = Object.Find("Arrow");
        _label = BrevikUtil.FindComponent<Label>(Object, "Label");
        if (_floor != null)
            _floor.MovePivot(Pivot.TopLeft);
        if (BrevikUtil.FindComponent<GUISingleButton>(Object, "Item") is not { } item)
            return;
        _list.Add(item);
        _height = item.Widget is { } widget ? (int)widget.Height : 0;
    }

    private void OnItemClick(int index)
    {
        currentIndex = index;
        ShowOrHide();
        onChange?.Invoke(index);
    }
}

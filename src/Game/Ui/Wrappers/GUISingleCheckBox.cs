using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How the check boxes of a group go together: one at a time, or each for itself.</summary>
public enum CheckBoxGroupState { None = 0, Single = 1, Mult = 2 }

/// <summary>How a check box colours its caption. Only white ones, and those in two colours, change it.</summary>
public enum CheckBoxGroupColor { None = 0, White = 1, Blue = 2, WhiteOrBlue = 3 }

/// <summary>A box to tick, or one tab of several: shows its mark while selected.</summary>
public class GUISingleCheckBox : GUICaptioned
{
    private const string MarkName = "mark";

    /// <summary>Tells the new state when the player ticks the box. In a group of tabs the group tells.</summary>
    public VoidSingleCheckBox? onClick;

    /// <summary>Set by the group.</summary>
    public VoidSingleCheckBoxs? onGroupClick;

    /// <summary>Set by the group.</summary>
    public VoidSingleCheckBoxs? onGroupHover;

    public Colour selectLabelColor = Colour.White;

    /// <summary>White stands for the usual colour of what isn't selected.</summary>
    public Colour noSelectLabelColor = Colour.White;

    public CheckBoxGroupColor colorType;
    public CheckBoxGroupState groupState;

    private static readonly Colour _c = Colour.FromBytes(255, 227, 194);

    private Widget? _mark;
    private Sprite? _mSprite;
    private bool _state;
    private bool isKnown;

    public delegate void VoidSingleCheckBox(bool state);

    public delegate void VoidSingleCheckBoxs(int index, bool boo);

    /// <summary>Place in its group.</summary>
    public int index { get; set; }

    /// <summary>Setting it shows the mark and colours the caption; nobody is told.</summary>
    public bool isSelected
    {
        get
        {
            FindParts();
            return _state;
        }
        set
        {
            FindParts();
            if (value == _state)
                return;
            _state = value;
            if (Mark != null)
                Mark.Object.Active = value;
            if (Label is { } label)
                label.Colour = CaptionColour(label.Colour);
        }
    }

    public Widget? Mark
    {
        get
        {
            FindParts();
            return _mark;
        }
        set => _mark = value;
    }

    public string spriteName
    {
        get => Sprite.SpriteName;
        set => Sprite.SpriteName = value;
    }

    public Atlas? uiAtlas
    {
        get => Sprite.Atlas;
        set => Sprite.Atlas = value;
    }

    public bool isEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    /// <summary>Switches the picture of the box itself on and off.</summary>
    public bool isHideCheckBoxSprite
    {
        get => Sprite.Enabled;
        set => Sprite.Enabled = value;
    }

    public Colour NoSelectLabelColor
    {
        get => noSelectLabelColor;
        set => noSelectLabelColor = value;
    }

    private Sprite Sprite
    {
        get
        {
            if (_mSprite == null)
                _mSprite = Object.GetOrAddComponent<Sprite>();
            return _mSprite;
        }
    }

    public void SetColor(CheckBoxGroupColor type) => colorType = type;

    /// <summary>A tab whose function is closed has a lock, and the level that opens it.</summary>
    public void ShowClosed(int function)
    {
        if (Object.Find("Closed") is not { } closed)
            return;
        closed.Active = function != 0 && !DataDefine.isSkipFunction && !CityWays.IsOpen(function);
        if (closed.Active)
            closed.Find<Label>("From").Text = CityWays.OpensAt(function);
        Object.Find("Icon").Alive()?.Active = !closed.Active;
        if (Label is { } label)
            label.Alpha = closed.Active ? 0.6f : 1;
    }

    /// <summary>The box no longer ticks itself; its group goes on.</summary>
    public void ClearListener() => onComponentClick = OnGroupClick;

    protected override void Init()
    {
        FindParts();
        onComponentClick = OnBoxClick;
        onComponentHover -= OnBoxHover;
        onComponentHover += OnBoxHover;
        AddBoxCollider(false);
    }

    /// <summary>Also while the caption is hidden.</summary>
    protected override Label? FindCaption() => Object.GetComponentBelow<Label>(withInactive: true);

    private void FindParts()
    {
        if (isKnown)
            return;
        isKnown = true;
        if (Object.Find(MarkName) is not { } mark)
            return;
        _mark = mark.GetOrAddComponent<Sprite>();
        _state = mark.Active;
    }

    /// <summary>A click that comes too soon after another one does nothing at all.</summary>
    private void OnBoxClick()
    {
        if (onGroupClick != null && !GUIManager.Instance.CheckButtonOnClick(ClickPause))
            return;
        GUIManager.Touched(Object);
        if (groupState != CheckBoxGroupState.Single)
        {
            isSelected = !isSelected;
            onClick?.Invoke(_state);
        }

        onGroupClick?.Invoke(index, _state);
    }

    private void OnGroupClick()
    {
        if (onGroupClick != null && GUIManager.Instance.CheckButtonOnClick(ClickPause))
            onGroupClick(index, _state);
    }

    private void OnBoxHover(bool over) => onGroupHover?.Invoke(index, over);

    private Colour CaptionColour(Colour now) => colorType switch
    {
        CheckBoxGroupColor.White => Colour.White,
        CheckBoxGroupColor.WhiteOrBlue when _state => selectLabelColor,
        CheckBoxGroupColor.WhiteOrBlue => noSelectLabelColor == Colour.White ? _c : noSelectLabelColor,
        _ => now,
    };
}

/// <summary>Check boxes that belong together: the tabs of a panel, or boxes that are ticked each for itself.</summary>
public class GUISingleCheckBoxGroup : GUIComponentBase
{
    /// <summary>Tells the touched box. For tabs the flag is true when another one was selected before.</summary>
    public VoidCheckBoxsGroup? onClick;

    public VoidCheckBoxsGroup? onHover;

    private GUISingleCheckBox[]? boxs;
    private CheckBoxGroupState state = CheckBoxGroupState.Single;
    private CheckBoxGroupColor colorstate;

    public delegate void VoidCheckBoxsGroup(int index, bool boo);

    public CheckBoxGroupState State
    {
        get => state;
        set
        {
            state = value;
            foreach (var box in Boxes)
                box.groupState = value;
        }
    }

    public CheckBoxGroupColor Colorstate
    {
        get => colorstate;
        set
        {
            if (colorstate == value)
                return;
            colorstate = value;
            foreach (var box in Boxes)
                box.colorType = value;
        }
    }

    /// <summary>Touches a tab in the player's place.</summary>
    public int DefauleIndex
    {
        set => OnBoxClick(value, false);
    }

    public bool isEnabled
    {
        set
        {
            foreach (var box in Boxes)
                box.isEnabled = value;
        }
    }

    private GUISingleCheckBox[] Boxes
    {
        get
        {
            if (boxs == null)
                FindBoxes();
            return boxs!;
        }
    }

    public GUISingleCheckBox[] GetBoxList() => Boxes;

    /// <summary>Shows a tab as selected, or another box too; nobody is told.</summary>
    public void setMaskState(int index)
    {
        foreach (var box in Boxes)
        {
            if (state == CheckBoxGroupState.Single)
                box.isSelected = box.index == index;
            else if (box.index == index)
                box.isSelected = true;
        }
    }

    /// <summary>Shows a box as not selected; nobody is told.</summary>
    public void HideMask(int index)
    {
        if (index >= 0 && index < Boxes.Length)
            Boxes[index].isSelected = false;
    }

    /// <summary>The captions' colour while not selected.</summary>
    public void SetColor(Colour color)
    {
        foreach (var box in Boxes)
            box.NoSelectLabelColor = color;
    }

    /// <summary>
    /// Tabs whose function is still closed say so, and from which level on they aren't. A function for each tab, 0 for none.
    /// </summary>
    public void ShowClosed(params ReadOnlySpan<int> functions)
    {
        for (var i = 0; i < Math.Min(functions.Length, Boxes.Length); i++)
            Boxes[i].ShowClosed(functions[i]);
    }

    /// <summary>Tabs whose time hasn't come aren't there; the others move up. A single one isn't needed either.</summary>
    public void LeaveOut(Predicate<int> isAway)
    {
        var hasChoice = Boxes.Count(box => !isAway(box.index)) > 1;
        foreach (var box in Boxes)
            box.Object.Active = hasChoice && !isAway(box.index);
        Object.GetComponent<Layout>()?.LayOut();
    }

    /// <summary>For each box 1 when it is selected, else 0.</summary>
    public int[] GetIndexList() => Array.ConvertAll(Boxes, static box => box.isSelected ? 1 : 0);

    public void OnComponentHover(int index, bool boo) => onHover?.Invoke(index, boo);

    protected override void Init() => FindBoxes();

    private void FindBoxes()
    {
        boxs = [.. Object.GetComponentsBelow<GUISingleCheckBox>()];
        Colorstate = CheckBoxGroupColor.WhiteOrBlue;
        for (var i = 0; i < boxs.Length; i++)
        {
            boxs[i].index = i;
            boxs[i].onGroupClick = OnBoxClick;
            boxs[i].onGroupHover = OnComponentHover;
            boxs[i].groupState = state;
        }
    }

    private void OnBoxClick(int index, bool boo)
    {
        if (state == CheckBoxGroupState.Single)
        {
            var isOther = !boo;
            foreach (var box in Boxes)
                box.isSelected = box.index == index;
            boo = isOther;
        }
        else if (index >= 0 && index < Boxes.Length)
        {
            Boxes[index].isSelected = boo;
        }

        onClick?.Invoke(index, boo);
    }
}

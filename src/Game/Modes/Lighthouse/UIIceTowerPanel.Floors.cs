using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The floors, and how the screen comes up: one more floor, a light on the player's, then everything around them.
public sealed partial class UIIceTowerPanel
{
    private const float BeforeClimb = 0.3f, AfterLight = 0.3f;
    private const float ClimbStrength = 8;

    private readonly List<UIIceTowerItem> _iceItemList = [];
    private List<ThroneNode> _iceItemDataList = [];

    /// <summary>The place of the highest floor that was won.</summary>
    private int _curIceTowerLvIndex;

    /// <summary>The floor that the top row shows before anything moves.</summary>
    private int endIndex;

    /// <summary>Fills the list, the floor below the highest one at the bottom.</summary>
    public void EnterIceTowerUI(List<ThroneNode> list, int curLvIndex)
    {
        (_iceItemDataList, _curIceTowerLvIndex) = (list, curLvIndex);
        CreateIceItemUI();
        var startIndex = Math.Clamp(_curIceTowerLvIndex - 1, 0, Math.Max(0, list.Count - _iceItemList.Count));
        endIndex = Math.Min(startIndex + _iceItemList.Count, list.Count) - 1;
        (_wrap.LowestIndex, _wrap.HighestIndex) = (-endIndex, list.Count - 1 - endIndex);
        _wrap.Enabled = true;
        _wrap.SortBasedOnScrollMovement();
        _scroView.ResetPosition();
        _wrap.WrapContent();
        var isAtAnEnd = curLvIndex < 2 || curLvIndex > list.Count - 3;
        entering = CoroutineUtil.Instance.WaitTime(isAtAnEnd ? -1 : BeforeClimb, true, isAtAnEnd ? OnBoom : BeginToNextTween);
    }

    /// <summary>Rows lie to the left and right by turns, each floor always on the same side.</summary>
    private void CreateIceItemUI()
    {
        foreach (var old in _iceItemList)
            old.OnDestroy();
        _iceItemList.Clear();
        var rows = (int)MathF.Ceiling(_scroView.panel!.FinalRegion.W / _wrap.ItemSize);
        rows += 2 - rows % 2;
        var (left, right) = (Of("leftItem"), Of("rightItem"));
        for (var i = 0; i < rows; i++)
        {
            var row = ((i + _curIceTowerLvIndex) % 2 == 0 ? left : right).Copy(_wrap.Object);
            row.LocalPosition = new Vector3(0, -_wrap.ItemSize * i, 0);
            _iceItemList.Add(new UIIceTowerItem(row, _callBack));
        }
    }

    private void UpdateItem(SceneObject go, int index, int realIndex)
    {
        var floor = _iceItemDataList.ElementAtOrDefault(realIndex + endIndex);
        go.Active = floor != null;
        if (floor != null)
            _iceItemList.Find(row => row.CurObj == go)?.SetItemData(floor);
    }

    /// <summary>One more floor comes into view.</summary>
    private void BeginToNextTween()
    {
        if (_curObj == null)
            return;
        var place = _scroView.Object.LocalPosition;
        SpringMover.Begin(_scroView.Object, place with { Y = place.Y - _wrap.ItemSize }, ClimbStrength).Finished = OnBoom;
    }

    /// <summary>The floor that can be fought is lit.</summary>
    private void OnBoom()
    {
        if (_curObj == null)
            return;
        SpringMover.Of(_scroView.Object).Finished = null;
        if (UIIceTowerItem.CurChallege is { } floor)
        {
            floor.Fire(true);
            floor.SetActiveBoom(true);
            UIIceTowerItem.curFireBoomed = true;
        }

        entering = CoroutineUtil.Instance.WaitTime(AfterLight, true, OnNextTweenFinished);
    }

    private void OnNextTweenFinished()
    {
        if (_curObj == null)
            return;
        foreach (var tween in m_EnterTweens)
            tween.PlayForward();
        Control.CreatPrefab(UIPanelID.UIMoney, _curObj, [ChallegeMoneyType, MoneyType.Gold, MoneyType.Diamond]);
        nextTweenMask.Active = false;
    }
}

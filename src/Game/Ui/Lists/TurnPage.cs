using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns a scroll view into pages: a fling that is long enough moves on by exactly one.</summary>
public class TurnPage : Component
{
    private const float StartStrength = 13;
    private const float Strength = 8;

    /// <summary>Length of a page along the way of scrolling.</summary>
    public float pageWidth;

    /// <summary>A fling has to be this long.</summary>
    public int EffortsFlip = 50;

    public int pageNums;

    private int mPageIndex = 1;
    private ScrollView mScrollView = null!;
    private SpringMover? mSp;
    private Vector3 firstPage;
    private float nowLocation;
    private bool isDrag;
    private bool isSpringMove;
    private bool isHorizontal = true;

    /// <summary>The page that shows, from 1.</summary>
    public int pageIndex => mPageIndex;

    /// <summary>
    /// Sideways pages go to the left, upright ones upwards: there the next page is the one with the lower number.
    /// </summary>
    private float Location => isHorizontal ? Object.LocalPosition.X : Object.LocalPosition.Y;

    public void PreviousPage()
    {
        if (isHorizontal ? mPageIndex > 1 : mPageIndex < pageNums)
            Page(pageWidth);
    }

    public void NextPage()
    {
        if (isHorizontal ? mPageIndex < pageNums : mPageIndex > 1)
            Page(-pageWidth);
    }

    public void OnDragStarted()
    {
        isDrag = false;
        SetNowLocation();
    }

    public void onStoppedMoving() => OnDragStarted();

    /// <summary>The view glides on after a drag.</summary>
    public void onMomentumMove()
    {
        if (isDrag)
            return;
        var moved = nowLocation - Location;
        if (Math.Abs(moved) < EffortsFlip)
            return;
        if (moved > 0)
            NextPage();
        else
            PreviousPage();
    }

    public void SetNowLocation() => nowLocation = Location;

    /// <summary>Glides on by a length, if there is a page.</summary>
    public void Page(float value)
    {
        (isDrag, isSpringMove) = (true, true);
        if (mSp == null)
        {
            mSp = SpringMover.Of(Object);
            mSp.Target = firstPage;
        }

        var target = mSp.Target + (isHorizontal ? new Vector3(value, 0, 0) : new Vector3(0, value, 0));
        if (!SetIndexPage(target))
            return;
        SpringMover.Begin(Object, target, StartStrength).Strength = Strength;
        mSp.Finished = SpringPanleMoveEnd;
        GameDebug.Log("page index=" + mPageIndex, DebugLevel.None);
    }

    /// <summary>Takes over the page at a place. False beyond the first and the last.</summary>
    public bool SetIndexPage(Vector3 target)
    {
        var way = isHorizontal ? firstPage.X - target.X : target.Y - firstPage.Y;
        if (way < 0 || way > pageWidth * (pageNums - 1))
            return false;
        mPageIndex = (int)(way / pageWidth) + 1;
        return true;
    }

    public void SpringPanleMoveEnd() => isSpringMove = false;

    protected override void OnCreated()
    {
        mScrollView = Object.GetOrAddComponent<ScrollView>();
        mScrollView.onDragStarted = OnDragStarted;
        mScrollView.onMomentumMove = onMomentumMove;
        mScrollView.onStoppedMoving = onStoppedMoving;
        isHorizontal = mScrollView.canMoveHorizontally;
        firstPage = Object.LocalPosition;
        SetNowLocation();
    }
}

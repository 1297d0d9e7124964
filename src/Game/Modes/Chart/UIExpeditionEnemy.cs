/*
 * Fills the panel about the opponent at the next gate and leads from there to a fight. OnCreated
 * records where the two hero rows lie and wires the buttons; ShowEnmeyInfo then keeps the
 * opponent, shows the seats and arranges the rows from those records. Refrsh asks the server for
 * somebody else, while Prepare opens the line-up panel, whose confirmation sends the start request
 * through OnConfirmLineup.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Who stands at the next gate. Another one can be asked for, at a price.</summary>
public sealed class UIExpeditionEnemy : Component
{
    private const int NotEnough = 100649;
    private const int ThreeInFront = 1, HiddenSeat = 6;
    private const int CellWidth = 76;

    /// <summary>By the rarity of who leads them.</summary>
    private static readonly string[] Frames = ["Akuang", "Akuang", "skuang", "sskuang", "ssskuang", "XSkuang"];

    public GUISingleButton refreshBtn, prepareBtn;
    public SceneObject cancelBtn;
    public Sprite enemyIcon, enemyFream;
    public Label enemyName, enemyPower, enemyLV;

    /// <summary>The two rows of their heroes, and who comes later.</summary>
    public Grid heroTwo, heroThree;
    public UIEpeditionEnemyHeroIcon[] twoEnemy = [], threeEnemy = [];
    public UIEpeditionEnemyHeroIcon sneakEnemy;

    /// <summary>What another opponent costs.</summary>
    public Label m_LabExpeditionCoin;

    private ExpeditionEnmey? enemy;
    private Vector3 twoFirst, threeSecond;

    /// <summary>
    /// A missing row makes the price 0, and Refrsh then turns nobody away for lack of coins.
    /// </summary>
    private static int Price => Tables.Row<ResetLaterNode>(1)?.expedition_Cost ?? 0;

    /// <summary>
    /// The herolist is read by index up to HiddenSeat, so it must hold at least seven entries by
    /// now. UIExpeditionMgr calls TakeTeam on the opponent first.
    /// </summary>
    public void ShowEnmeyInfo(ExpeditionEnmey enemy)
    {
        this.enemy = enemy;
        (enemyFream.SpriteName, enemyIcon.Atlas, enemyIcon.SpriteName) =
            (GetGradeIconBYInt(enemy.skinId), enemy.enemyAtls, enemy.enemyIcon);
        (enemyName.Text, enemyLV.Text, enemyPower.Text) =
            (Label.Escape(enemy.enemyName), FerrowUtil.Amount(enemy.enemyLevel), FerrowUtil.Amount(enemy.enemyPower));
        var isThreeFirst = enemy.defenseType == ThreeInFront;
        Arrange(isThreeFirst);
        var (first, second) = isThreeFirst ? (threeEnemy, twoEnemy) : (twoEnemy, threeEnemy);
        // Seats are numbered from the front: the front row takes them from 0, and the other goes
        // on where it ended. With two icons in front, the second row starts at seat 2.
        foreach (var (seat, icon) in first.Concat(second).Index())
            icon.AssignedInfo(enemy.herolist[seat]);
        sneakEnemy.AssignedInfo(enemy.herolist[HiddenSeat]);
        m_LabExpeditionCoin.Text = FerrowUtil.Amount(Price);
        SublineTaskManager.Instance.GoOn(8);
    }

    protected override void OnCreated()
    {
        (twoFirst, threeSecond) = (heroTwo.Object.LocalPosition, heroThree.Object.LocalPosition);
        refreshBtn.onClick = Refrsh;
        prepareBtn.onClick = Prepare;
        Notices.Of(cancelBtn).Click = _ =>
        {
            SublineTaskManager.Instance.Leave();
            Object.Active = false;
        };
    }

    /// <summary>
    /// Goes from skin to hero to rarity, which is the index into Frames: 3 gives "sskuang". A
    /// missing row or a rarity outside the array gives the first frame.
    /// </summary>
    private static string GetGradeIconBYInt(int skin) =>
        DatasManager.Instance.GetData<SkinData>(skin) is { } row
        && DatasManager.Instance.GetData<HeroPbData>(row.heroId) is { } hero
            ? Frames.ElementAtOrDefault(hero.rarity) ?? Frames[0] : Frames[0];

    /// <summary>The front row stands first. The rows hang from their middles.</summary>
    private void Arrange(bool isThreeFirst)
    {
        // When the rows swap, each moves by half a cell, 38 along x. The sums start from the
        // recorded positions and not the current ones, so repeated calls don't make the rows
        // drift.
        var half = new Vector3(CellWidth / 2f, 0, 0);
        (heroTwo.Object.LocalPosition, heroThree.Object.LocalPosition) = isThreeFirst ? (threeSecond - half, twoFirst + half)
            : (twoFirst, threeSecond);
    }

    /// <summary>Asks for somebody else.</summary>
    private void Refrsh()
    {
        if (GoodsDataOperation.Instance.GetMoneyCount(MoneyType.PVEcion) < Price)
            Control.Tip(NotEnough);
        else if (enemy != null)
            UIExpeditionMgr.Ask(MessageID.pve_update_current_gate_req, "arg1", enemy.enemyIndex + 1);
    }

    /// <summary>Lets the player choose who fights.</summary>
    private void Prepare()
    {
        CityWays.Open(UIPanelID.UIEmbattle, OpenSourceType.expeditionTeam);
        if (Control.GetUI<UIEmbattle>(UIPanelID.UIEmbattle) is { } lineUp)
            lineUp.OnConfirm = OnConfirmLineup;
    }

    private void OnConfirmLineup(bool isDefine)
    {
        // Without a confirmed line-up nothing is sent, and the panel keeps its opponent.
        if (!isDefine || enemy == null)
            return;
        // Kept for the result: UIExpeditionWinPanel reads the beaten opponent's name, icon and
        // index from here.
        Global.ExpeEnemy = enemy;
        MessageController.Instance.Send(MessageID.pve_expedition_start_req, new JsonMap
        {
            ["arg1"] = enemy.enemyIndex + 1, ["arg2"] =
            playerData.GetHeroFormationIds(Global.expeditionTeam, OpenSourceType.expeditionTeam),
        }, C2SMessageType.ActiveWait);
    }
}

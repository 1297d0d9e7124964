/*
 * Shows the festival's hero with the tokens earned so far, and claims those that wait. Open asks
 * the server and only its reply makes the panel visible, fills in the hero and sets the progress.
 * Claim shows what was given and calls Open again, so the numbers come from a new answer.
 * shownHero holds the hero whose model is on the stage, or 0 for none; it ties the asynchronous
 * model load to the panel being closed.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The hero of the festival: tokens come with the goals that are reached.</summary>
public sealed class AllRewardObjCtrl : Component
{
    private const int Level = 100266;
    private const char Comma = '，';

    public GUISingleButton getButton, closeBtn;
    public SceneObject completeTrans, starGroup;
    public Label canGetNumLabel, alreadyGetNumLabel, progressNumLabel, nameLabel, levelLabel, professionLabel;
    public Sprite progressSprite;
    public GUISingleSprite typeSprite;
    public GUISingleSpriteGroup itemSkill;
    public Label[] traitLabels;
    public SpinWithMouse spinWithMouse;

    private long shownHero;

    /// <summary>Asks how far the player is, and shows it.</summary>
    public void Open() => RewardClaim.Ask(MessageID.carnival_target_reward_list_req, [], reply =>
    {
        if (this == null)
            return;
        Object.Active = true;
        closeBtn.onClick = () => Object.Active = false;
        getButton.onClick = Claim;
        ShowHero(AscertainUtil.TryGetLong(reply, "heroId", 0));
        RefreshRewardState(reply);
    });

    /// <summary>What the server has given for goals.</summary>
    internal static List<ItemData> Things(JsonMap reply) =>
        RewardClaim.Things(new[,] { { AscertainUtil.TryGetLong(reply, "thing", 0),
            AscertainUtil.TryGetLong(reply, "count", 0) } });

    /// <summary>
    /// The model stands on a separate stage, so it has to be removed when this panel is switched
    /// off.
    /// </summary>
    protected override void OnDisabled() => HideHero();

    private void Claim()
    {
        // The button stays disabled until Open's reply sets it anew, which is also asked for after
        // a refusal.
        getButton.SetState(ButtonState.Disabled);
        RewardClaim.Ask(MessageID.carnival_target_reward_req, [], reply =>
        {
            RewardClaim.Show(Things(reply));
            Open();
        }, Open);
    }

    private void RefreshRewardState(JsonMap reply)
    {
        var (percent, waiting) = (AscertainUtil.TryGetInt(reply, "percent", 0), AscertainUtil.TryGetInt(reply, "rewardNum", 0));
        canGetNumLabel.Text = FerrowUtil.Amount(waiting);
        alreadyGetNumLabel.Text = FerrowUtil.Amount(AscertainUtil.TryGetInt(reply, "getRewardNum", 0));
        progressNumLabel.Text = $"{percent}%";
        progressSprite.Fill = percent / 100f;
        // Reaching 100% is not enough: with 3 tokens waiting the button stays, and only at 0 does
        // completeTrans take its place. At 40% with none waiting the button is visible but
        // disabled.
        completeTrans.Active = percent >= 100 && waiting == 0;
        getButton.Object.Active = !completeTrans.Active;
        getButton.SetState(waiting > 0 ? ButtonState.Normal : ButtonState.Disabled);
    }

    private void ShowHero(long id)
    {
        // Open runs again after each claim, so a hero already on the stage is kept and not loaded
        // twice.
        if (shownHero == id || DatasManager.Instance.GetData<HeroPbData>(id) is not { } row)
            return;
        HideHero();
        nameLabel.Text = row.name();
        levelLabel.Text = $"{TI18N.GetLang(Level).TrimEnd()} 1";
        typeSprite.spriteName = HeroAttributeData.Instance.GetHeroType(row.rarity);
        HeroStars.Show(starGroup, row.initStar);
        HeroSkills.Show(itemSkill, id, isOwn: true);
        professionLabel.Text = HeroAttributeData.Instance.GetHeroPosition(row.describe?.value.ToArray()) ?? "";
        // The trait text may be separated by full-width or plain commas, so it is split at both.
        var traits = HeroAttributeData.Instance.GetTrait(row.characteristic).Split(Comma, ',');
        // Labels beyond the traits are hidden and emptied: two traits leave a third label dark.
        for (var i = 0; i < traitLabels.Length; i++)
        {
            traitLabels[i].Object.Active = i < traits.Length;
            traitLabels[i].Text = traits.ElementAtOrDefault(i)?.Trim() ?? "";
        }

        // Without a skin or a stage the texts stay but shownHero remains 0, so the next Open tries
        // the model again.
        if (DatasManager.Instance.GetData<SkinData>(row.skinId?.value.FirstOrDefault() ?? 0) is not { } skin
            || HeroPosEmbattle.Make().Alive() is not { } stage)
            return;
        // Set before loading starts, so that the callback can tell whether HideHero has run in the
        // meantime.
        shownHero = id;
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.OnlyShowModel, ModelDataType.SignIn,
            spinWithMouse, _ =>
        {
            // The panel was closed while the model was loading, so the model that has just arrived
            // is removed.
            if (this == null || shownHero == 0)
                HeroPosEmbattle.instance.Alive()?.DestryModel();
        });
    }

    private void HideHero()
    {
        if (shownHero != 0)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        shownHero = 0;
    }
}

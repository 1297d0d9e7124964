using Harbour.Engine;

namespace Harbour.Game;

// The sets on which draws are revealed: the altar with its chests, the eggs of pets, the ring of runes.
public sealed partial class HeroPosEmbattle
{
    private const float ChestSeconds = 3;
    private const float EggSeconds = 3.5f;

    /// <summary>The altar, and the stand on which drawn heroes are shown.</summary>
    public SceneObject? Chouxiangzi, ChouxiangziJiTan, ChouxiangziHero;

    public SceneObject? UI_jitanbaoxiang_01, UI_jitanbaoxiang_02, UI_jitanbaoxiang_03, UI_KaiBaoXiang_Hero_01;
    public SceneObject? PetSummon, Caidan_lan_ef, Caidan_hong_ef, petCamera;
    public SceneObject? Wargroove;
    public Animator? wargrooveAnima;

    /// <summary>The chest that opens, and the egg that hatches: 0 blue, 1 red.</summary>
    public int bx;
    public int petEgg;

    /// <summary>The end of what plays; a later one takes its place.</summary>
    private Routine? end;

    /// <summary>A chest opens on the altar, or a hero is revealed.</summary>
    public void ShowLottryAnimaEffect(PosType type, int boxType)
    {
        ShowAltar();
        if (type == PosType.heroEffect)
        {
            SetActive(UI_KaiBaoXiang_Hero_01, true);
        }
        else if (type == PosType.Lorry)
        {
            bx = boxType;
            SetActive(ChestOf(boxType), true);
            HideUnits();
            end = CoroutineUtil.Instance.WaitTime(ChestSeconds, false, LottryAnimaEffectHandle);
        }

        this.type = AnimType.None;
    }

    /// <summary>Draws again from the list of what was drawn.</summary>
    public void ShowBoxLottryAnimaEffect(int boxType, Action? callback)
    {
        ShowAltar();
        SetActive(ChestOf(boxType), true);
        TimmerManager.Instance.AddTimmer(ChestSeconds, 1, () =>
        {
            if (this == null)
                return;
            SetActive(ChestOf(boxType), false);
            callback?.Invoke();
            LottryAnimaEffectHandle();
        });
    }

    /// <summary>The chest is open: the player sees what was in it.</summary>
    public void LottryAnimaEffectHandle()
    {
        if (this == null)
            return;
        SetActive(Chouxiangzi, false);
        SetActive(ChestOf(bx), false);
        if (modelList.TryPeek(out var top) && top.modelObj != null)
            SetActive(GetPos(top.posType), true);
        if (UIResultLottery.instance != null && LotteryInfoModel.Instance.itemList.Count > 0)
            UIResultLottery.instance.ShowItem();
        else
            LotteryInfoModel.isShow = false;
        CoroutineUtil.Instance.Stop(end);
    }

    public void LottryHeroEffectHandle() => SetActive(UI_KaiBaoXiang_Hero_01, false);

    /// <summary>An egg hatches; or only the set comes up, for a pet that will stand there.</summary>
    public void ShowPetSummon(int petEgg, PosType type)
    {
        HideUnits();
        SetActive(PetSummon, true);
        this.petEgg = petEgg;
        if (type == PosType.PetSummon)
            return;
        SetActive(petCamera, true);
        SetActive(EggOf(petEgg), true);
        end = CoroutineUtil.Instance.WaitTime(EggSeconds, false, PetSummonAnimaEffectHandle);
    }

    public void PetSummonAnimaEffectHandle()
    {
        if (this == null)
            return;
        SetActive(PetSummon, false);
        SetActive(EggOf(petEgg), false);
        if (UISummonResult.instance != null && PetModel.Instance.summonItemList.Count > 0)
            UISummonResult.instance.ShowItem();
        else
            PetModel.Instance.isShow = false;
        CoroutineUtil.Instance.Stop(end);
    }

    /// <summary>The ring of runes, at rest or in play.</summary>
    public void ShowWargrooveShowLottryAnimaEffect(bool isShow)
    {
        SetActive(Wargroove, true);
        if (isShow && wargrooveAnima != null)
            wargrooveAnima.SetTrigger("warPlay");
    }

    public void HideWargrooveShowLottryAnimaEffect() => SetActive(Wargroove, false);

    public void HideChouJian() => SetActive(Chouxiangzi, false);

    public void DestoryChouJian() => Chouxiangzi.Alive()?.Destroy();

    private void FindSets()
    {
        Chouxiangzi = Object.Find("Chouxiangzi");
        ChouxiangziJiTan = Object.Find("Chouxiangzi/jitanAnnex");
        ChouxiangziHero = Object.Find("Chouxiangzi/jitanhero");
        UI_jitanbaoxiang_01 = Object.Find("Chouxiangzi/UI_jitanbaoxiang_01");
        UI_jitanbaoxiang_02 = Object.Find("Chouxiangzi/UI_jitanbaoxiang_02");
        UI_jitanbaoxiang_03 = Object.Find("Chouxiangzi/UI_jitanbaoxiang_03");
        UI_KaiBaoXiang_Hero_01 = Object.Find("Chouxiangzi/UI_KaiBaoXiang_Hero_01");
        PetSummon = Object.Find("PetSummon");
        Caidan_lan_ef = Object.Find("PetSummon/Caidan_lan_ef");
        Caidan_hong_ef = Object.Find("PetSummon/Caidan_hong_ef");
        petCamera = Object.Find("PetSummon/Camera");
        Wargroove = Object.Find("Wargroove");
        wargrooveAnima = Object.Find("Wargroove/UI_ZhanWenZH").Alive()?.GetComponent<Animator>();
    }

    private SceneObject? ChestOf(int kind) => kind switch
    {
        0 => UI_jitanbaoxiang_01,
        1 => UI_jitanbaoxiang_02,
        2 => UI_jitanbaoxiang_03,
        _ => null,
    };

    private SceneObject? EggOf(int kind) => kind switch { 0 => Caidan_lan_ef, 1 => Caidan_hong_ef, _ => null };

    private void ShowAltar()
    {
        if (Chouxiangzi == null || Chouxiangzi.ActiveInTree)
            return;
        Chouxiangzi.Active = true;
        SetActive(ChouxiangziJiTan, true);
        SetActive(ChouxiangziHero, false);
    }

    /// <summary>Whoever is shown steps aside.</summary>
    private void HideUnits()
    {
        if (modelList.Count == 0)
            return;
        Global.DestroyAppearedEffect();
        HidePlaces(except: PosType.heroEffect);
    }
}

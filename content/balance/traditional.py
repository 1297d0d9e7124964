"""python3 content/balance/traditional.py: drafts what the simplified texts say in Traditional Chinese.

Reads the texts of the built pack. New ones get a line in content/traditional.tsv, to be read and corrected; lines whose text is gone go, too.
What is written there already stays as it is. Needs the Debian package opencc.
"""
import json
import re
import sqlite3
import subprocess
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
TABLE, PACK = ROOT / "content" / "traditional.tsv", ROOT / "out" / "pack"
HEAD = "simplified, or a key\ttraditional"

# Where the signs alone don't make the word that is used in Taiwan and Hong Kong. The first that fits counts.
WORDS = """
臺 台 | 鍾 鐘 | 賬 帳 | 著 著 | 溼 濕 | 菸囪 煙囪 | 巖 岩 | 回響 迴響 | 傢具 家具 | 傢俱 家具 | 揹包 背包 | 釦 扣 | 紐扣 鈕扣 | 宣佈 宣布 | 佈陣 布陣 | 佈景 布景 | 倒黴 倒霉 | 黴運 霉運 | 儘可能 盡可能
天后 天後 | 裡茨 里茨 | 洛裡安 洛里安 | 喬裡 喬里 | 託賓 托賓 | 託芙 托芙 | 幹錨 乾錨 | 甩幹 甩乾 | 幹襪 乾襪 | 沒幹 沒乾 | 卡里 卡裡 | 會里 會裡 | 海里 海裡 | 暴里 暴裡 | 沒松 沒鬆 | 松帆 鬆帆 | 小云 小雲 | 系船 繫船
補籤 補簽 | 這兒籤 這裡簽 | 兒也籤 裡也簽 | 籤這裡 簽這裡 | 它籤 它簽 | 幾只 幾隻 | 1只 1隻 | 2只 2隻 | ]只寵 ]隻寵 | ]只坐 ]隻坐 | 同一只 同一隻 | 懷表 懷錶 | 鐘表 鐘錶 | 念出 唸出 | 念給 唸給 | 念叨 唸叨 | 喂經驗 餵經驗 | 喂多少 餵多少
這兒 這裡 | 那兒 那裡 | 哪兒 哪裡 | 咱們 我們 | 起名 取名 | 早飯 早餐 | 夜宵 宵夜 | 攢夠 湊夠 | 焐 暖 | 煙花 煙火 | 合頁 鉸鏈 | 黃油 奶油 | 幹得好 做得好 | 菜譜 食譜 | 奶酪 起司 | 土豆 馬鈴薯 | 服務員 服務生 | 自行車 腳踏車 | 郵遞員 郵差
服務器 伺服器 | 網絡 網路 | 登錄 登入 | 設置 設定 | 充值 儲值 | 首充 首儲 | 續費 續訂 | 激活 啟用 | 搜索 搜尋 | 屏蔽 封鎖 | 申請已發送 申請已送出 | 邀請已發送 邀請已送出 | 發送好友申請 送出好友申請 | 發送 傳送 | 加載 載入 | 文件 檔案
磁盤 磁碟 | 相冊 相簿 | 聯繫 聯絡 | 錄像 錄影 | 視頻 影片 | 屏幕 螢幕 | 默認 預設 | 昵稱 暱稱 | 掉線 斷線 | 在線 線上 | 不線上 不在線上 | 當前 目前 | 獲取途徑 取得方式 | 獲取 取得 | 創建 建立 | 保存 儲存 | 一鍵添加 一鍵放入 | 添加 新增
信息 訊息 | 發消息 傳訊息 | 系統消息 系統訊息 | 新消息 新訊息 | 條消息 條訊息 | 語音消息 語音訊息 | 輸入消息 輸入訊息 | 測試消息 測試訊息 | 眩暈 暈眩 | 點贊 按讚 | 個贊 個讚 | 實時 即時 | 匹配 配對 | 倒計時 倒數 | 質量 品質
胳膊 手臂 | 批量 批次 | 回放 重播 | 掃帚 掃把 | 郵箱 信箱 | 早上好 早安 | 晚上好 晚安 | “ 「 | ” 」
"""
CORRECTIONS = [pair.split() for pair in WORDS.replace("\n", "|").split("|") if pair.strip()]


def shown():
    """All Chinese texts that the game or the server can show, by their keys."""
    if not (PACK / "server.db").exists():
        sys.exit("The pack isn't built yet: ./play --help builds it")
    with sqlite3.connect(f"file:{PACK / 'server.db'}?mode=ro", uri=True) as server:
        texts = dict(server.execute("SELECT key, zh FROM texts"))
    texts |= {text["id"]: text["value"] for text in json.loads((PACK / "jsondata" / "languageconfig.json").read_text(encoding="utf-8")).values()}
    return {key: text.replace("\n", "\\n") for key, text in texts.items() if re.search("[\u3400-\u9fff]", text)}


def draft(texts):
    """Sign for sign, then word for word."""
    done = subprocess.run(["opencc", "-c", "s2tw.json"], input="\n".join(texts), capture_output=True, text=True, check=True).stdout.split("\n")
    for text in done[:len(texts)]:
        for wrong, right in CORRECTIONS:
            text = text.replace(wrong, right)
        yield text


if __name__ == "__main__":
    texts = shown()
    lines = TABLE.read_text(encoding="utf-8").splitlines()[1:] if TABLE.exists() else []
    known = {said: written for said, written in (line.split("\t") for line in lines) if said in texts or said in set(texts.values())}
    new = sorted(set(texts.values()) - known.keys())
    known |= dict(zip(new, draft(new))) if new else {}
    TABLE.write_text("\n".join([HEAD, *(f"{said}\t{known[said]}" for said in sorted(known))]) + "\n", encoding="utf-8")
    print(f"{len(new)} new lines in {TABLE.relative_to(ROOT)}:", *(f"{text}  {known[text]}" for text in new[:50]), sep="\n")

#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include "PlayWindow/PlainText.h"
#include <QComboBox>
#include <cstdlib>
#include <optional>

namespace quorvex {
namespace {

struct Choice {
    CFaceDataPublic::Kind kind;
    const char* code;
    int number; // data of the item; that of an ID type is its code
    const char* text;
};
constexpr Choice choices[] = {
    {CFaceDataPublic::Sex, "male", 1, "Male"},
    {CFaceDataPublic::Sex, "female", 2, "Female"},
    {CFaceDataPublic::Sex, "unlimited", 0, "Unknown"},
    {CFaceDataPublic::IdType, "officerID", 0, "Kest-7310_Client.d481f26a251048d1a6dde197a75a0713.name"},
    {CFaceDataPublic::IdType, "ID", 0, "IDCard"},
    {CFaceDataPublic::IdType, "passportID", 0, "Passport"},
    {CFaceDataPublic::IdType, "other", 0, "Others"},
    {CFaceDataPublic::IdType, "unlimited", 0, "Unknown"},
};

const Choice* FindChoice(CFaceDataPublic::Kind kind, const QString& code) // null when unknown
{
    for (const Choice& choice : choices)
        if (choice.kind == kind && code == choice.code) return &choice;
    return nullptr;
}

// By the national codes of China: two digits for a province, two more for a city.
struct Place {
    int code;
    const char* text;
};
constexpr Place builtInProvinces[] = {{11, "Beijingshi"}, {12, "Tianjing"}, {13, "HebeiSheng"}, {14, "ShanxiSheng"},
    {15, "Neimenggu"}, {21, "Liaoning"}, {22, "Jilin"}, {23, "Helongjiang"}, {31, "Shanghai"}, {32, "Jiangsu"},
    {33, "Zhejiang"}, {34, "Anhui"}, {35, "Fujian"}, {36, "JiangxiSheng"}, {37, "Shandong"}, {41, "HenanSheng"},
    {42, "Hubei"}, {43, "Hunan"}, {44, "Guangdong"}, {45, "Guangxi"}, {46, "Hainan"}, {50, "ChongqingSheng"},
    {51, "Sichuan"}, {52, "Guizhou"}, {53, "Yunnan"}, {54, "Xizang"}, {61, "Shanxi3"}, {62, "Gansu"}, {63, "Qinghai"},
    {64, "Ningxia"}, {65, "Xingjiang"}, {71, "Taiwan"}, {81, "Xianggang"}, {82, "Aomen"}};
constexpr Place builtInCities[] = {{1101, "ShiXiaQu"}, {1201, "ShiXiaQu"}, {1301, "Shijiazhuang"}, {1302, "Tangshan"},
    {1303, "Qinghuangdao"}, {1304, "Handan"}, {1305, "Xingtai"}, {1306, "Baoding"}, {1307, "Zhangjiakou"},
    {1308, "Chengde"}, {1309, "Cangzhou"}, {1310, "Langfang"}, {1311, "Hengshui"}, {1401, "Taiyuan"}, {1402, "Datong"},
    {1403, "Yangquan"}, {1404, "Changzhi"}, {1405, "Jingcheng"}, {1406, "Su4zhou"}, {1407, "JingZhong"},
    {1408, "Yuncheng"}, {1409, "Yizhou"}, {1410, "Linfen"}, {1411, "Lvliang"}, {1501, "Huhehaote"}, {1502, "Baotou"},
    {1503, "Wuhai"}, {1504, "Chifeng"}, {1505, "Tongliao"}, {1506, "Eerduosi"}, {1507, "Hulunbeier"},
    {1508, "Bayannaoer"}, {1509, "Wulanchabu"}, {1522, "Xinganmen"}, {1525, "Xilinguolemen"}, {1529, "Balashanmen"},
    {2101, "Shenyang"}, {2102, "Dalian"}, {2103, "Anshan"}, {2104, "Fushun"}, {2105, "Benxi"}, {2106, "Dandong"},
    {2107, "Jingzhou"}, {2108, "Yingkou"}, {2109, "Fuxin"}, {2110, "Liaoyang"}, {2111, "Panjing"}, {2112, "Tieling"},
    {2113, "Chaoyang"}, {2114, "Huludao"}, {2201, "Changchun"}, {2202, "Jilin"}, {2203, "Siping"}, {2204, "Liaoyuan"},
    {2205, "Tonghua"}, {2206, "Baishan"}, {2207, "Songyuan"}, {2208, "Baicheng"}, {2224, "Yanbianchaoxianzuzizhizhou"},
    {2301, "Haerbing"}, {2302, "Qiqihaer"}, {2303, "Jixi"}, {2304, "Hegang"}, {2305, "Shuangyashan"}, {2306, "Daqing"},
    {2307, "Yichun"}, {2308, "Jiamusi"}, {2309, "Qitaihe"}, {2310, "Mudanjiang"}, {2311, "Heihe"}, {2312, "Suihua"},
    {2327, "Daxinganling"}, {3101, "ShiXiaQu"}, {3201, "Nanjing"}, {3202, "Wuxi"}, {3203, "Xuzhou"},
    {3204, "Changzhou"}, {3205, "Suzhou"}, {3206, "Nantong"}, {3207, "Lianyungang"}, {3208, "Huaian"},
    {3209, "Yancheng"}, {3210, "Yangzhou"}, {3211, "Zhenjiang"}, {3212, "Taizhou"}, {3213, "Suqian"},
    {3301, "Hangzhou"}, {3302, "Ningbo"}, {3303, "Wenzhou"}, {3304, "Jiaxing"}, {3305, "Huzhou"}, {3306, "Shaoxing"},
    {3307, "Jinhua"}, {3308, "Quzhou"}, {3309, "Zhoushan"}, {3310, "Taizhou1"}, {3311, "Lishui"}, {3401, "Hefei"},
    {3402, "Wuhu"}, {3403, "Bengbu"}, {3404, "Huainan"}, {3405, "Maanshan"}, {3406, "Huaibei"}, {3407, "Tongling"},
    {3408, "Anqing"}, {3410, "Huangshan"}, {3411, "Chuzhou"}, {3412, "Fuyang"}, {3413, "Suzhou4"}, {3414, "Chaohu"},
    {3415, "Luan"}, {3416, "Bozhou"}, {3417, "Chizhou"}, {3418, "Xuancheng"}, {3501, "Fuzhou"}, {3502, "Xiamen"},
    {3503, "Putian"}, {3504, "Sanming"}, {3505, "Quanzhou"}, {3506, "Zhangzhou"}, {3507, "Nanping"}, {3508, "Longyan"},
    {3509, "Ningde"}, {3601, "Nanchang"}, {3602, "Jingdezhen"}, {3603, "Pingxiang"}, {3604, "Jiujiang"},
    {3605, "Xinyu"}, {3606, "Yingtan"}, {3607, "Ganzhou"}, {3608, "Jian"}, {3609, "Yichun2"}, {3610, "Fuzhou3"},
    {3611, "Shangrao"}, {3701, "Jinan"}, {3702, "Qingdao"}, {3703, "Zibo"}, {3704, "Zaozhuang"}, {3705, "Dongying"},
    {3706, "Yantai"}, {3707, "Weifang"}, {3708, "Jining"}, {3709, "Taian"}, {3710, "Weihai"}, {3711, "Rizhao"},
    {3712, "Laiwu"}, {3713, "Linyi"}, {3714, "Dezhou"}, {3715, "Liaocheng"}, {3716, "Binzhou"}, {3717, "Heze"},
    {4101, "Zhengzhou"}, {4102, "Kaifeng"}, {4103, "Luoyang"}, {4104, "Pingdingshan"}, {4105, "Anyang"}, {4106, "Hebi"},
    {4107, "Xinxiang"}, {4108, "Jiaozuo"}, {4109, "Puyang"}, {4110, "Xuchang"}, {4111, "Luohe"}, {4112, "Sanmenxia"},
    {4113, "Nanyang"}, {4114, "Shangqiu"}, {4115, "Xinyang"}, {4116, "Zhoukou"}, {4117, "Zhumadian"}, {4119, "Jiyuan"},
    {4201, "Wuhan"}, {4202, "Huangshi"}, {4203, "Shiyan"}, {4205, "Yichang"}, {4206, "Xiangfan"}, {4207, "Ezhou"},
    {4208, "Jingmen"}, {4209, "Xiaogan"}, {4210, "Jingzhou1"}, {4211, "Huanggang"}, {4212, "Xianning"},
    {4213, "Suizhou"}, {4228, "Enshi"}, {4290, "ShengZhiXiaXianJiXingZhengQuHua"}, {4301, "Changsha"},
    {4302, "Zhuzhou"}, {4303, "Xiangtan"}, {4304, "Hengyang"}, {4305, "Shaoyang"}, {4306, "Yueyang"}, {4307, "Changde"},
    {4308, "Zhangjiajie"}, {4309, "Yiyang"}, {4310, "Chenzhou"}, {4311, "Yongzhou"}, {4312, "Huaihua"}, {4313, "Loudi"},
    {4331, "Xiangxi"}, {4401, "Guangzhou"}, {4402, "Shaoguan"}, {4403, "Shenzhen"}, {4404, "Zhuhai"}, {4405, "Shantou"},
    {4406, "Foushan"}, {4407, "Jiangmen"}, {4408, "Zhanjiang"}, {4409, "Maoming"}, {4412, "Zhaoqing"},
    {4413, "Huizhou"}, {4414, "Meizhou"}, {4415, "Shanwei"}, {4416, "Heyuan"}, {4417, "Yangjiang"}, {4418, "Qingyuan"},
    {4419, "Dongguan"}, {4420, "Zhongshan"}, {4451, "Chaozhou"}, {4452, "Jieyang"}, {4453, "Yunfu"}, {4501, "Nanning"},
    {4502, "Liuzhou"}, {4503, "Guilin"}, {4504, "Wuzhou"}, {4505, "Beihai"}, {4506, "Fangchenggang"}, {4507, "Qinzhou"},
    {4508, "Guigang"}, {4509, "Yulin"}, {4510, "Baise"}, {4511, "Hezhou"}, {4512, "Hechi"}, {4513, "Laibing"},
    {4514, "Chongzuo"}, {4601, "Haikou"}, {4602, "Sanya"}, {4690, "ShengZhiXiaXianJiXingZhengQuHua"},
    {5001, "ShiXiaQu"}, {5101, "Chengdu"}, {5103, "Zigong"}, {5104, "Panzhihua"}, {5105, "Luzhou"}, {5106, "Deyang"},
    {5107, "Mianyang"}, {5108, "Guangyuan"}, {5109, "Suining"}, {5110, "Neijiang"}, {5111, "Leshan"},
    {5113, "Nanchong"}, {5114, "Meishan"}, {5115, "Yibing"}, {5116, "Guangan"}, {5117, "Dazhou"}, {5118, "YaanShi"},
    {5119, "Bazhong"}, {5120, "Ziyang"}, {5132, "Aba"}, {5133, "Ganzi"}, {5134, "Liangshan"}, {5201, "Guiyang"},
    {5202, "Liupanshui"}, {5203, "Zunyi"}, {5204, "Anshun"}, {5222, "Tongren"}, {5223, "Qianxinan"}, {5224, "Bijie"},
    {5226, "Qiandongnan"}, {5227, "Qiannan"}, {5301, "Kunming"}, {5303, "Qujing"}, {5304, "Yuxi"}, {5305, "Baoshan"},
    {5306, "Shaotong"}, {5307, "Lijiang"}, {5308, "Puer"}, {5309, "Lincang"}, {5323, "Chuxiong"}, {5325, "Honghe"},
    {5326, "Wenshan"}, {5328, "Xishuangbanna"}, {5329, "Dali"}, {5331, "Dehong"}, {5333, "Nujiang"}, {5334, "Diqing"},
    {5401, "Lasa"}, {5403, "Changdu"}, {5405, "Shannan"}, {5402, "Rikeze"}, {5406, "Naqu"}, {5425, "ALi"},
    {5404, "Linzhi"}, {6101, "Xian"}, {6102, "Tongchuan"}, {6103, "Baoji"}, {6104, "Xianyang"}, {6105, "Weinan"},
    {6106, "Yanan"}, {6107, "Hanzhong"}, {6108, "Yulin2"}, {6109, "Ankang"}, {6110, "Shanluo"}, {6201, "Lanzhou"},
    {6202, "Jiayuguan"}, {6203, "Jinchang"}, {6204, "Baiyin"}, {6205, "Tianshui"}, {6206, "Wuwei"}, {6207, "Zhangye"},
    {6208, "Pingliang"}, {6209, "Jiuquan"}, {6210, "Qingyang"}, {6211, "Dingxi"}, {6212, "Longnan"}, {6229, "Linxia"},
    {6230, "Gannan"}, {6301, "Xining"}, {6321, "Haidong"}, {6322, "Haibei"}, {6323, "Huangnan"},
    {6325, "HainanZangzuzizhizhou"}, {6326, "Guoluo"}, {6327, "Yushu"}, {6328, "Haixi"}, {6401, "Yinchuan"},
    {6402, "Shizuishan"}, {6403, "Wuzhong"}, {6404, "Guyuan"}, {6405, "Zhongwei"}, {6501, "Wulumuqi"},
    {6502, "Kelamayi"}, {6521, "Tulufan"}, {6522, "Hami"}, {6523, "Changjizhou"}, {6527, "Bozhou"}, {6528, "Bozhou"},
    {6529, "Akesu"}, {6530, "Kezilesukeerkezi"}, {6531, "Keshi"}, {6532, "Hetian"}, {6540, "Yilizhouzhi"},
    {6542, "Tacheng"}, {6543, "Aletai"}, {6590, "ZiZhiQuZhiXiaXianJiXingZhengQuHua"}};
constexpr int unknownPlace = 100;

void AddUnknownPlace(QComboBox* combo)
{
    combo->addItem(CFaceDataPublic::tr("Unknown"), unknownPlace);
    combo->setCurrentIndex(combo->count() - 1);
}

std::optional<int> ReadCode(const std::string& text) // "05" is 5
{
    char* end = nullptr;
    const long long number = std::strtoll(text.c_str(), &end, 10);
    if (end == text.c_str() || number != int(number)) return {};
    return int(number);
}

void AddPlace(QComboBox* combo, const std::string& name, const std::string& code)
{
    if (const auto number = ReadCode(code)) combo->addItem(KestPlayWindow::PlainText(name), *number);
}

} // namespace

void CFaceDataPublic::FillComboByList(
    QComboBox* combo, const std::vector<std::string>& codes, Kind kind, bool withUnknown)
{
    if (!combo || codes.empty()) return;
    const QString unknown = "unlimited";
    const auto add = [=](const QString& code) {
        const Choice* choice = FindChoice(kind, code);
        if (choice) combo->addItem(tr(choice->text), kind == Sex ? QVariant(choice->number) : QVariant(code));
    };
    combo->clear();
    const bool isOneOfThem = kind == IdType && !withUnknown;
    for (const std::string& code : codes)
        if (isOneOfThem || code != unknown.toStdString()) add(QString::fromStdString(code));
    if (withUnknown) add(unknown);
    SelectComboByCode(combo, withUnknown ? unknown : kind == Sex ? "male" : "ID", kind);
}

void CFaceDataPublic::FillProvinceCombo(QComboBox* combo)
{
    if (!combo) return;
    combo->clear();
    for (const Place& province : builtInProvinces) combo->addItem(tr(province.text), province.code);
    AddUnknownPlace(combo);
}

void CFaceDataPublic::FillCityCombo(QComboBox* combo, int province)
{
    if (!combo || province < 0) return;
    combo->clear();
    for (const Place& city : builtInCities)
        if (city.code / 100 == province) combo->addItem(tr(city.text), city.code % 100);
    AddUnknownPlace(combo);
}

void CFaceDataPublic::FillProvinceComboByCapability(QComboBox* combo, const Featurix::CityCodeCapability& cities)
{
    if (!combo) return;
    combo->clear();
    AddUnknownPlace(combo);
    for (const auto& [code, province] : cities.provinces) AddPlace(combo, province.name, code);
}

void CFaceDataPublic::FillCityComboByCapability(
    QComboBox* combo, const Featurix::CityCodeCapability& cities, int province)
{
    if (!combo) return;
    combo->clear();
    AddUnknownPlace(combo);
    for (const auto& [provinceCode, known] : cities.provinces)
        if (ReadCode(provinceCode) == province)
            for (const auto& [code, name] : known.cities) AddPlace(combo, name, code);
}

QString CFaceDataPublic::GetComboCode(const QComboBox* combo, Kind kind)
{
    if (!combo) return {};
    if (kind == IdType) return combo->currentData().toString();
    const int number = combo->currentData().toInt(); // 0 when there is no item
    if (kind == Sex) {
        for (const Choice& choice : choices)
            if (choice.kind == Sex && choice.number == number) return choice.code;
        return {};
    }
    return number < 0 || number == unknownPlace ? QString() : QString("%1").arg(number, 2, 10, QChar('0'));
}

void CFaceDataPublic::SelectComboByCode(QComboBox* combo, const QString& code, Kind kind)
{
    if (kind == Sex) {
        const Choice* sex = FindChoice(Sex, code);
        SelectComboByIntData(combo, sex ? sex->number : 0);
    } else if (combo && kind == IdType) {
        combo->setCurrentIndex(combo->findData(code));
    }
}

void CFaceDataPublic::SelectComboByIntData(QComboBox* combo, int value)
{
    if (combo && value >= 0) combo->setCurrentIndex(combo->findData(value));
}

QString CFaceDataPublic::GetSexText(const QString& code)
{
    const Choice* sex = FindChoice(Sex, code);
    return tr(sex ? sex->text : "Unknown");
}

QString CFaceDataPublic::GetIdTypeText(const QString& code)
{
    const Choice* type = FindChoice(IdType, code);
    return !type ? QString() : tr(code == "ID" ? "IDNo" : type->text);
}

} // namespace quorvex

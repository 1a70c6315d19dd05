#pragma once

// The server's login reply for a new player.
inline constexpr const char* loginReply = R"json(
{"login":{"sts":"S",
 "ab":[{"id":"20","vVe":1}],
 "bDa":[{"bTe":1,"nSIl":0,"iEd":1,"rGs":[{"gTe":"C","quy":500}]},
        {"bTe":12,"nSIl":0,"iEd":1,"nSe":7,"nSp":1,"cGs":[100,200,300,400,500,600,700],"eCf":{"cDBs":[1,1,2],"fBs":[0,10]}}],
 "iny":["101"],
 "vLt":[{"vId":"v1","tLt":86400,"vae":500,"quy":2,"vTe":"C","gMe":"G","gVt":["R"],"gSVt":["R"],"iSl":0}],
 "msns":[{"mId":"11","mTe":1,"mSs":"I","eDIl":36000,"cCId":1,"gLt":[{"gTe":"C","quy":5000}],
   "chs":[{"tId":1,"oId":1,"cSs":"I","thd":[3],"uCPs":0,"pre":0,"nSLt":1,"bet":100,"bOr":"N","cBr":"","gVs":["RR"],"gLt":[{"gTe":"C","quy":1000}]}]}],
 "mAGs":[], "nMDe":1, "nMDIl":36000,
 "cOts":{"fUe":[],"oGg":[{"ctId":3,"pOTs":[1],"dRn":3600,"tTs":1800,"wFr":1,"lFr":0.5,"eAt":0,"gTe":60,"bet":{"sTt":100,"eNd":5000},
   "rak":0,"tPs":12,"tPPl":90000,"pTPPl":80000,"iSl":0,"gMe":"G","gVt":["R"],"sGVt":["R"]}],"cOd":[]},
 "cAd":[],
 "ims":{"evs":{"1":{"des":[{"id":1,"wet":1,"vas":[],"iZs":["z1"]}],
    "iZMp":{"z1":{"tId":"PO","mTe":"P","mDa":"m1","src":"offers/po1","iBe":1,"cBn":"Y","acn":{"id":2,"vas":[{"vae":"p1","ePId":"store.p1","eDa":""}]},
      "dCt":{"cot":[{"gLt":[{"gTe":"C","quy":50000}],"cot":4.99,"pMe":20}]},"trg":{"iEe":1,"cEe":1},"tDa":{}}}}},
  "iZMp":{"b1":{"tId":"S1","mTe":"B","lon":"L1","orr":5,"mDa":"x+y+1","src":"banners/s1","iBe":1,"acn":{"id":1,"vas":[{"vae":"p1"}]},
      "dCt":{"cot":[{"gds":50000,"cot":"4.99","pMe":"20"}]},"vLt":{"exs":1999999999,"pon":"","iVe":1}}},
  "bPe":{"ver":"1","oPId":1,"mDa":"store1","pks":[{"pId":"p1","cot":"4.99","aSd":"store.p1","dit":20,"tag":"B","aVe":{"vae":"p1","eDa":""},"gLt":[{"gTe":"C","quy":50000}]}]}},
 "lby":{"iLRm":"1","iTb":{"id":1},"rms":[{"wId":"1","nme":"Classic","tbs":[{"id":1,"nme":"regular","sNe":"","tes":[
   {"tId":7,"gId":"G","mLl":1,"bICns":100,"gVt":"R","sGVt":"R","wTe":"P","tPts":100,"nRds":0,"opt-in":0,"sSTs":[]},
   {"tId":4,"gId":"C","mLl":1,"bICns":200,"gVt":"R","sGVt":"R","wTe":"R","tPts":0,"nRds":3,"opt-in":0,"sSTs":[]}]}]}]},
 "plr":{"uky":1001,"cBe":25000,"gBe":50,"lel":1,"xTd":100,"xp":0,"coy":"US","sGh":0,"uTe":1,"iNTn":"REF1001",
   "avr":{"n":"Guest","me":1,"d":"0|1|0|||||||"},"uvs":0,"aLl":0,"rDs":0,"dFLLn":0,"aSs":1,"tPs2":0,"aPs":0,"nOPs":0,"aDs":1,"iWd":"1",
   "gSs":[{"gId":"G","nGs":0},{"gId":"C","nGs":0}],"lTn":"a-long-random-token"},
 "iNTn":"REF1001","pCDk":{}}}
)json";
